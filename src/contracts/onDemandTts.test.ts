import {
  createOnDemandTtsContentKey,
  createOnDemandTtsDescriptorKey,
  createOnDemandTtsRecoveryObjectKey,
  getWordbookTtsRetryDelayMs,
  normalizeOnDemandTtsText,
  type OnDemandTtsDescriptor,
} from '@/contracts';

const digest = 'ab'.repeat(32);

test('the same content has the same key, however its text was typed', () => {
  expect(normalizeOnDemandTtsText(' Он\n\tдома ')).toBe('Он дома');
  expect(
    createOnDemandTtsDescriptorKey({ sourceType: 'grammar_guide_example', pointId: ' p1 ', sortOrder: 3 }),
  ).toBe('grammar_guide_example:p1:3');
  expect(createOnDemandTtsDescriptorKey({ sourceType: 'free_text' } as never)).toBeUndefined();
});

test('a field is part of the key as it was given', () => {
  const descriptor = {
    sourceType: 'wordbook_item_field',
    collectionId: 'c ',
    collectionItemId: 'i',
    field: ' display',
  };
  expect(createOnDemandTtsDescriptorKey(descriptor as OnDemandTtsDescriptor)).toBe(
    'wordbook_item_field:c:i: display',
  );
});

test.each([digest.slice(1), `${digest}a`, `${digest.slice(1)}g`])('%s is no digest', (wrong) => {
  expect(createOnDemandTtsContentKey('ru', ` ${digest.toUpperCase()} `)).toBe(`tts:learning:v2:ru:${digest}`);
  expect(() => createOnDemandTtsContentKey('ru', wrong)).toThrow('normalizedTextSha256 must be');
});

test.each([
  { provider: ' A', voice: 'b ', hash: 'e661911904a01160' },
  { provider: 'Azure', voice: 'Светлана', hash: 'f46608e76f4c62a0' },
])('speech of $provider and $voice lies under $hash', ({ provider, voice, hash }) => {
  expect(createOnDemandTtsRecoveryObjectKey('ru', digest, provider, voice)).toBe(
    `tts/learning/v3/ru/${hash}/${digest}.mp3`,
  );
});

test('the second round of a wordbook begins an hour later', () => {
  const delays = [1, 2, 3, 4, 5].map(getWordbookTtsRetryDelayMs);
  expect(delays).toEqual([15_000, 15_000, 3_600_000, 15_000, 15_000]);
});
