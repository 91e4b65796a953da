/*
 * Pins the stored key formats from outside. A few keys are compared with literal values; the
 * others are rebuilt from a prefix and the exact JSON text that has to be hashed, so a failing row
 * points at the canonical form that changed. The remaining tests cover sense indexes, legacy slugs
 * and the recognition of phrase keys. An expectation that has to be edited here means that keys
 * already stored would no longer match.
 */
import { createHash } from 'node:crypto';

import {
  aiPhraseStableKeyV1,
  aiWordStableKeyV1,
  chineseEntryStableKeyV2,
  isPhraseStableKey,
  legacyChineseEntryStableKeyV1,
  legacyPhraseStableKeyV1,
  legacyWordStableKeyV1,
  phraseStableKeyV2,
  wordExampleStableKeyV1,
  wordSenseStableKeyV1,
  wordStableKeyV2,
} from '@/contracts';

/** The identity hash, from the JSON text that must have been hashed. */
function hashOf(json: string): string {
  // Uses Node's own SHA-256 and base64url, independently of the implementation under test. A
  // digest has 43 such characters, of which 27 are kept.
  return createHash('sha256').update(json, 'utf8').digest('base64url').slice(0, 27);
}

test('keys stored long ago are still made from the same text', () => {
  // Literal keys catch a change that `hashOf` and the implementation might share, such as another
  // cut length.
  expect(phraseStableKeyV2('abc')).toBe('phrase:ru:bkrs:v2:F6xZyGZJDcaTyDA6cRujjkjN7fT');
  expect(legacyChineseEntryStableKeyV1('abc')).toBe('zh:bkrs:a9993e364706816aba3e');
  expect(legacyPhraseStableKeyV1('abc')).toBe('ru:bkrs-reference:abc:a9993e3647');
  // 'Ёлка' becomes "елка", the bar in the tag becomes "_", and the absent paradigm becomes "none".
  // The index 0 stays "0", because it is turned into text before the check for emptiness.
  expect(legacyWordStableKeyV1({ lemma: 'Ёлка', normalTag: { pos: 'NOUN|f' }, wordIdx: 0 })).toBe(
    'ru:mawo:елка:NOUN_f:none:0',
  );
});

// Each `json` repeats the parts of the prefix ahead of the identity, because the kind is hashed as
// well. Quotes show the types: a word's index is hashed as "3", a sense's index as a bare 0.
test.each([
  {
    because: 'blanks, case and composition do not matter, «ё» does',
    key: phraseStableKeyV2('\u00a0Все\u0308  \t хорошо '),
    prefix: 'phrase:ru:bkrs:v2:',
    json: '["phrase","ru","bkrs","v2","всё хорошо"]',
  },
  {
    because: 'stress belongs to a phrase of the reference dictionary',
    key: phraseStableKeyV2('до\u0301ма'),
    prefix: 'phrase:ru:bkrs:v2:',
    json: '["phrase","ru","bkrs","v2","до\u0301ма"]',
  },
  {
    because: 'stress does not belong to a generated phrase',
    key: aiPhraseStableKeyV1('Всё до\u0301ма, й'),
    prefix: 'phrase:ru:ai:v1:',
    json: '["phrase","ru","ai","v1","всё дома, й"]',
  },
  {
    because: 'a precomposed accent is stress too',
    key: aiWordStableKeyV1('caf\u00e9'),
    prefix: 'word:ru:ai:v1:',
    json: '["word","ru","ai","v1","cafe"]',
  },
  {
    because: 'a headword keeps its case',
    key: chineseEntryStableKeyV2(' T恤 '),
    prefix: 'chinese:zh:bkrs:v2:',
    json: '["chinese","zh","bkrs","v2","T恤"]',
  },
  {
    because: 'the tag names the part of speech when the entry does not; a number counts as its text',
    key: wordStableKeyV2({ lemma: 'Дом', normalTag: { pos: 'NOUN' }, paradigmId: 12, wordIdx: '3' }),
    prefix: 'word:ru:mawo:v2:',
    json: '["word","ru","mawo","v2","дом","NOUN","12","3"]',
  },
  {
    because: 'an empty part of speech is one that is given',
    key: wordStableKeyV2({ lemma: 'дом', partOfSpeech: '', normalTag: { pos: 'NOUN' } }),
    prefix: 'word:ru:mawo:v2:',
    json: '["word","ru","mawo","v2","дом","unknown","none","none"]',
  },
  {
    because: 'the owner stands in the key and in the hash',
    key: wordExampleStableKeyV1(' word:1 ', 'Он "дома"\u0001', 'a/b\\', null),
    prefix: 'example:word:1:v1:',
    json: '["example","word:1","v1","Он \\"дома\\"\\u0001","a/b\\\\",""]',
  },
  {
    because: 'a sense may be a plain text',
    key: wordSenseStableKeyV1('w', 'дом', 0),
    prefix: 'sense:w:v1:',
    json: '["sense","w","v1","mawo","","дом",0]',
  },
  {
    because: 'an empty source is not the default source',
    key: wordSenseStableKeyV1('w', { source: '', definition: 'дом' }, 2),
    prefix: 'sense:w:v1:',
    json: '["sense","w","v1","","","дом",2]',
  },
  {
    because: 'a partition record is one quoted text',
    key: wordSenseStableKeyV1('w', { text: 'дом', partition: { marker: 'I', order: 1 } }, 0),
    prefix: 'sense:w:v1:',
    json: '["sense","w","v1","mawo","[\\"I\\",\\"1\\",\\"\\",\\"\\"]","дом",0]',
  },
])('$prefix…: $because', ({ key, prefix, json }) => {
  expect(key).toBe(prefix + hashOf(json));
});

test.each([-1, 1.5, undefined])('a sense has no place %p', (index) => {
  // The cast lets `undefined` past the compiler. Unchecked, JSON would write it as null and still
  // yield a key.
  expect(() => wordSenseStableKeyV1('w', 'дом', index as number)).toThrow(
    `stable key index must be a non-negative integer: ${index}`,
  );
});

test('a legacy phrase without letters of either alphabet is still told from others', () => {
  // All characters are replaced, so the slug falls back to "phrase" and just the ten hash digits
  // tell the two texts apart.
  expect(legacyPhraseStableKeyV1('…?')).toMatch(/^ru:bkrs-reference:phrase:[0-9a-f]{10}$/);
  expect(legacyPhraseStableKeyV1('…?')).not.toBe(legacyPhraseStableKeyV1('…!'));
  expect(legacyPhraseStableKeyV1('Всё, хорошо!')).toMatch(/:все-хорошо:/);
});

/**
 * Exactly 27 characters and ending in "-", so the length and the URL alphabet are both exercised.
 */
const hash = 'F6xZyGZJDcaTyDA6cRujjkjN7f-';

// The hash is tried with 28, 26 and 27 characters, the last with a "+" from the ordinary base64
// alphabet. The row with a line break holds because `$` without the `m` flag matches just at the
// very end.
test.each([
  { value: `phrase:ru:bkrs:v2:${hash}`, expected: true },
  { value: `phrase:ru:ai:v1:${hash}`, expected: true },
  { value: `phrase:ru:ai:v1:${hash}_`, expected: false },
  { value: `phrase:ru:ai:v1:${hash.slice(1)}`, expected: false },
  { value: `phrase:ru:ai:v1:${hash.slice(1)}+`, expected: false },
  { value: `phrase:ru:bkrs:v2:${hash}\n`, expected: false },
  { value: `word:ru:mawo:v2:${hash}`, expected: false },
  { value: undefined, expected: false },
])('$value is the key of a phrase: $expected', ({ value, expected }) => {
  expect(isPhraseStableKey(value)).toBe(expected);
});
