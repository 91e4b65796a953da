import { isLegalDocumentSlug, validateLegalDocumentUpdate } from '@/contracts';

test.each([
  { slug: 'privacy-policy', expected: true },
  { slug: 'Privacy-Policy', expected: false },
  { slug: 'personal-information', expected: false },
])('$slug names a served document: $expected', ({ slug, expected }) => {
  expect(isLegalDocumentSlug(slug)).toBe(expected);
});

test('a document may hold 200,000 characters, and its size is judged before its reason', () => {
  const markdown = '文'.repeat(200_000);
  expect(validateLegalDocumentUpdate({ markdown: `\n${markdown} `, reason: '修订' })).toMatchObject({
    ok: true,
  });
  expect(validateLegalDocumentUpdate({ markdown: `${markdown}。` })).toMatchObject({
    code: 'legal_document_too_large',
  });
  expect(validateLegalDocumentUpdate({ markdown: '正文' })).toMatchObject({
    code: 'legal_document_reason_required',
  });
});
