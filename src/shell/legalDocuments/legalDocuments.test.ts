import type { ProfilePatch } from '@/session/authRecords';
import { parseAnnouncementMarkdown } from '@/ui/markdown/parseAnnouncementMarkdown';

import { BUNDLED_LEGAL_DOCUMENTS, LEGAL_DOCUMENT_VERSIONS } from './index';

const documents = Object.values(BUNDLED_LEGAL_DOCUMENTS);

test.each(documents)('$title reads as it was written', ({ slug, version, markdown }) => {
  const blocks = parseAnnouncementMarkdown(markdown);
  const paragraphs = JSON.stringify(blocks.filter((block) => block.type === 'paragraph'));
  expect(LEGAL_DOCUMENT_VERSIONS[slug]).toBe(version);
  expect(paragraphs).toContain(`版本：${version}`);
  // A table without its delimiter row, or an open mark, would show its signs as text.
  expect(paragraphs).not.toMatch(/\||\*|`|\]\(/);
});

test('every table has as many cells in a row as in its header', () => {
  const tables = documents
    .flatMap((document) => parseAnnouncementMarkdown(document.markdown))
    .filter((block) => block.type === 'table');
  expect(tables.map((table) => table.header.length)).toEqual([4, 4, 6, 6]);
  for (const { header, rows } of tables) {
    expect(rows.filter((row) => row.length !== header.length)).toEqual([]);
  }
});

const PROFILE_FIELD_NAMES: Record<keyof ProfilePatch, string> = {
  displayName: '昵称',
  birthDate: '出生日期',
  gender: '性别',
};
test.each(Object.values(PROFILE_FIELD_NAMES))('learners are told that their %s is kept', (name) => {
  expect(BUNDLED_LEGAL_DOCUMENTS['privacy-policy'].markdown).toContain(name);
  expect(BUNDLED_LEGAL_DOCUMENTS['personal-information'].markdown).toContain(name);
});
