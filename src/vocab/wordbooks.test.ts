/*
 * Pins down how loose wordbook data becomes what a learner sees: the order of the list, the size
 * of a lesson, counts from a route, words to look up, meanings and word classes. Each case hands
 * literal input straight to one function and compares the result, so no screen or server takes
 * part and no case depends on another.
 */
import { vocabStudyGroupSizePreference } from './groupSize';
import { findPartOfSpeechLabel } from './study/partOfSpeechLabel';
import type { VocabBook } from './vocabRecords';
import { readRouteBook } from './wordbookDetail';
import { cleanWordbookDefinition, wordbookLookupTargets } from './wordbookFavorites';
import { orderActiveWordbooks } from './wordbooks';

test('pinned wordbooks keep their order, the others follow by their last use', () => {
  const books = [
    { id: 'B', pinned: true },
    { id: 'unread', progressUpdatedAt: 'soon', selectedAt: '2027-01-09' },
    { id: 'C', progressUpdatedAt: '2027-01-01' },
    { id: 'A', pinned: true },
    { id: 'chosen', selectedAt: '2027-01-02' },
    { id: 'D', progressUpdatedAt: '2027-01-03' },
  ] as VocabBook[];
  // 'unread' comes last although its selectedAt is the latest: 'soon' is a filled-in
  // progressUpdatedAt, so selectedAt is never consulted, and the unparsable date counts as 0.
  expect(orderActiveWordbooks(books).map(({ id }) => id)).toEqual(['B', 'A', 'D', 'chosen', 'C', 'unread']);
});

test.each([
  { value: ' 30 ', size: 30 },
  { value: 2, size: 5 },
  { value: 20.9, size: 20 },
  { value: '500', size: 100 },
  { value: 'many', size: 50 },
  { value: undefined, fallback: 1, size: 5 },
])('a lesson of $value words has $size', ({ value, fallback, size }) => {
  expect(vocabStudyGroupSizePreference.clamp(value, fallback)).toBe(size);
});

// Absent and empty differ: undefined stays unknown, while '' counts as 0 words.
test.each([
  { totalWords: undefined, total: undefined },
  { totalWords: '-5', total: undefined },
  { totalWords: 'abc', total: undefined },
  { totalWords: '12.9', total: 12 },
  { totalWords: '', total: 0 },
])('a route that says $totalWords words means $total', ({ totalWords, total }) => {
  expect(readRouteBook({ totalWords }).totalWords).toBe(total);
});

test('each Russian word of a favourite can be looked up, and none is left out', () => {
  const listWords = (displayWord: string) => wordbookLookupTargets({ displayWord }).map(({ label }) => label);
  expect(listWords('ни пуха ни пера!')).toEqual(['ни', 'пуха', 'ни', 'пера']);
  // The stress mark and the hyphen belong to the word pattern; otherwise this would fall apart
  // into several targets.
  expect(wordbookLookupTargets({ displayWord: 'по-Весе́ннему' })).toEqual([
    { label: 'по-Весе́ннему', query: 'по-весеннему' },
  ]);
  // Without a Cyrillic letter the trimmed text is the label and detailQuery the query.
  expect(wordbookLookupTargets({ displayWord: ' OK ', detailQuery: 'окей' })).toEqual([
    { label: 'OK', query: 'окей' },
  ]);
});

test('a textbook meaning is shown without its grammar notes', () => {
  // Only space after a semicolon is swallowed, so the one before the last '；' survives.
  expect(cleanWordbookDefinition(' [阳] [复] 房子;  家\n庭 ；楼 ')).toBe('房子；家 庭 ；楼');
});

test.each([
  { word: { partOfSpeechLabel: ' 动词 ', partOfSpeech: 'noun' }, label: '动词' },
  { word: { partOfSpeechLabel: '单词', partOfSpeech: ' Noun' }, label: '名词' },
  { word: { partOfSpeech: 'PRED' }, label: 'PRED' },
  { word: { definitionPreview: '［ 未完 ］做' }, label: '动词' },
  { word: { definitionPreview: '[旧] 马车' }, label: undefined },
])('$word is a $label', ({ word, label }) => {
  expect(findPartOfSpeechLabel(word)).toBe(label);
});
