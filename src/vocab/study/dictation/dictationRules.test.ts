import type { VocabStudyItem } from '../../vocabRecords';
import {
  buildDictationLetterTiles,
  compareDictationAnswer,
  constrainDictationInput,
  findInitialDictationIndex,
  getDictationAnswerSlotLayout,
  getDictationRowLengths,
  getDictationStudyState,
  prepareDictationSessionWords,
  shuffleDictationLetterTiles,
} from './dictationRules';

test.each([
  { detailQuery: 'Ёлка', displayWord: 'ель', letters: 'ёлка', because: '«ё» is a letter of its own' },
  { detailQuery: 'Добрый день', displayWord: '', letters: 'добрыйдень', because: 'blanks are not spelt' },
  { detailQuery: '', displayWord: 'пойти́', letters: 'пойти', because: 'stress marks go, «й» keeps its own' },
  { detailQuery: 'что-нибудь', displayWord: '', letters: 'что-нибудь', because: 'a hyphen is spelling' },
  {
    detailQuery: '-нибудь',
    displayWord: '',
    letters: 'нибудь',
    because: 'one before any letter was never taken',
  },
  {
    detailQuery: 'Век живи — век учись, да - да!',
    displayWord: '',
    letters: 'векжививекучисьдада',
    because: 'a dash is not heard, and keyboards lack it',
  },
  { detailQuery: ' ', displayWord: 'дом', letters: '', because: 'the query was given' },
])('«$detailQuery» is spelt «$letters»: $because', ({ letters, ...word }) => {
  expect(buildDictationLetterTiles(word).map(({ text }) => text)).toEqual([...letters]);
});

test.each([
  { detailQuery: 'добрый день', rows: [10], because: 'it fits' },
  { detailQuery: 'Лучше поздно, чем никогда', rows: [11, 10], because: 'rows end with words' },
  { detailQuery: 'достопримечательность', rows: [21], because: 'a word is never broken' },
])('the slots of «$detailQuery» stand in rows of $rows: $because', ({ detailQuery, rows }) => {
  expect(getDictationRowLengths({ detailQuery, displayWord: '' })).toEqual(rows);
});

test.each([
  { typed: 'при', value: 'при', rejectedIndex: null, because: 'it begins the word' },
  { typed: 'прик', value: 'при', rejectedIndex: 3, because: 'the fourth letter is wrong' },
  { typed: 'П р И', value: 'при', rejectedIndex: null, because: 'phones add blanks and capitals' },
  { typed: 'приве́т', value: 'привет', rejectedIndex: null, because: 'a pasted word may have its stress' },
  { typed: 'приветы', value: 'приве', rejectedIndex: 5, because: 'one too many is a wrong last one' },
  { typed: 'ghbdtn', value: '', rejectedIndex: 0, because: 'the keyboard is not Russian' },
  { typed: '', value: '', rejectedIndex: null, because: 'everything was deleted' },
])('of «$typed» «$value» is taken: $because', ({ typed, value, rejectedIndex }) => {
  expect(constrainDictationInput(typed, 'привет')).toEqual({ value, rejectedIndex });
});

test.each([
  { answer: 'кот', expected: 'котик', segments: 'correct correct correct missing missing', extra: '' },
  { answer: 'котик', expected: 'кот', segments: 'correct correct correct', extra: 'ик' },
  { answer: 'елка', expected: 'ёлка', segments: 'incorrect correct correct correct', extra: '' },
  { answer: ' ', expected: '', segments: '', extra: '' },
])('«$answer» is no answer to «$expected»', ({ answer, expected, segments, extra }) => {
  const comparison = compareDictationAnswer(answer, expected);
  expect(comparison.correct).toBe(false);
  expect(comparison.segments.map(({ status }) => status).join(' ')).toBe(segments);
  expect(comparison.extraInput.join('')).toBe(extra);
});

test('capitals and stress marks make no answer wrong', () => {
  expect(compareDictationAnswer('ЙОД', 'йо́д').correct).toBe(true);
});

test.each([
  { slots: 6, row: 300, layout: [8, 40, 22, 12, 48, 28, 8] },
  { slots: 7, row: 300, layout: [6, 37.7, 20.7, 11.3, 45.2, 26, 4.3] },
  { slots: 12, row: 300, layout: [4, 21.3, 11.7, 6.4, 25.6, 15, 2.4] },
  { slots: 24, row: 300, layout: [2, 10.5, 5.8, 3.2, 12.6, 8, 1.2] },
  { slots: 24, row: 0, layout: [8, 40, 22, 12, 48, 28, 8] },
])('$slots slots in a row of $row', ({ slots, row, layout }) => {
  const { gap, width, fontSize, borderRadius, height, lineHeight, paddingHorizontal } =
    getDictationAnswerSlotLayout(slots, row);
  expect([gap, width, fontSize, borderRadius, height, lineHeight, paddingHorizontal]).toEqual(layout);
});

test('shuffled letters are all there, and the answer keeps its order', () => {
  const tiles = buildDictationLetterTiles({ detailQuery: 'кот', displayWord: '' });
  const shuffled = shuffleDictationLetterTiles(tiles, () => 0);
  expect(shuffled.map(({ id }) => id)).toEqual(['1-о', '2-т', '0-к']);
  expect(tiles.map(({ id }) => id)).toEqual(['0-к', '1-о', '2-т']);
});

/** "Aba": three words, of which the one with a capital letter is learned. */
const buildLesson = (letters: string) =>
  [...letters].map((letter) => {
    const id = letter.toLowerCase();
    return { collectionItemId: id, learned: letter !== id } as VocabStudyItem;
  });

test.each([
  { lesson: 'abc', index: 1, isPicked: false, state: { kind: 'active', currentIndex: 1 } },
  { lesson: 'aBc', index: 1, isPicked: false, state: { kind: 'active', currentIndex: 2 } },
  { lesson: 'aBC', index: 1, isPicked: false, state: { kind: 'active', currentIndex: 0 } },
  { lesson: 'aBC', index: 1, isPicked: true, state: { kind: 'active', currentIndex: 1 } },
  { lesson: 'aBC', index: 3, isPicked: false, state: { kind: 'completed', total: 3 } },
  { lesson: 'AB', index: 0, isPicked: false, state: { kind: 'completed', total: 2 } },
  { lesson: '', index: 0, isPicked: false, state: { kind: 'empty' } },
])('at $index of $lesson, picked: $isPicked', ({ lesson, index, isPicked, state }) => {
  expect(getDictationStudyState(buildLesson(lesson), index, isPicked)).toMatchObject(state);
});

test('a lesson that is learned is studied once more, from its first word', () => {
  const words = prepareDictationSessionWords(buildLesson('AB'));
  expect(words.map(({ learned }) => learned)).toEqual([false, false]);
  expect(findInitialDictationIndex(words)).toBe(0);
});
