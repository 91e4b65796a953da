/*
 * Checks how words, phrases and examples are gathered under their definitions, and how a
 * definition is cut into plain and linked segments. The helpers fill in small records and send the
 * words through the real block builder before grouping, so a change in either step can show up
 * here.
 */
import {
  buildChineseHeadwordResultGroups,
  buildChineseLookupDefinitionSegments,
} from './chineseHeadwordResults';
import type { ChineseHeadwordLookup, DictionaryPhraseMatch, DictionaryWordMatch } from '../dictionaryRecords';
import { buildGrammarResultBlocks } from '../entryTexts/dictionaryResultBlocks';

/**
 * Matched by the Chinese headword unless `more` says otherwise, since only such words are given a
 * place.
 */
const word = (lemma: string, more: Partial<DictionaryWordMatch> = {}): DictionaryWordMatch => ({
  entry: {
    lemma,
    partOfSpeech: 'noun',
    partOfSpeechCode: 'noun',
    sourceFile: 'x',
    attributes: {},
    forms: [],
  },
  matchedBy: 'chineseHeadword',
  matchedForms: [],
  ...more,
});
/**
 * Has no place of its own, so it falls under definition 0, behind the words.
 */
const phrase = (text: string): DictionaryPhraseMatch => ({
  phraseStableKey: `phrase:${text}`,
  text,
  normalizedText: text,
  matchedBy: 'chineseHeadword',
});
const build = (
  words: DictionaryWordMatch[],
  phrases: DictionaryPhraseMatch[],
  lookup: Partial<ChineseHeadwordLookup>,
) =>
  buildChineseHeadwordResultGroups(buildGrammarResultBlocks(words, []), phrases, {
    headword: '书',
    definitions: [],
    examples: [],
    ...lookup,
  });

test.each([
  { because: 'its number is drawn apart', text: '1) книга; том', pieces: ['[книга]', '; ', '[том]'] },
  { because: 'the longest wins', text: 'В конце концов', pieces: ['[В\u00A0конце\u00A0концов]'] },
  { because: 'a word inside a word is none', text: 'книгами, том', pieces: ['книгами, ', '[том]'] },
  { because: 'signs of a pattern are only signs', text: 'что? том', pieces: ['[что?]', ' ', '[том]'] },
  { because: 'only its number is there', text: '2.', pieces: [] },
])('«$text» is cut into $pieces: $because', ({ text, pieces }) => {
  // «книгам» serves the third case: it fits the first six letters of «книгами», but letters stand
  // on both sides of its end, so it is passed over and the plain text runs on to «том». «в» would
  // cut the phrase short if the longest did not come first.
  const words = ['в', 'книга', 'том', 'что?', 'книгам'].map((lemma) => word(lemma));
  const [group] = build(words, [phrase('в конце концов')], { definitions: [text] });
  const segments = buildChineseLookupDefinitionSegments(group!);
  // Brackets mark the segments that lead somewhere, so one list of strings shows both the cuts and
  // the links.
  expect(segments.map((segment) => (segment.item ? `[${segment.text}]` : segment.text))).toEqual(pieces);
});

test('everything stands under its definition, in its order', () => {
  const example = (definitionOrder: number, sortOrder: number) => ({
    definitionOrder,
    sortOrder,
    sourceText: `${definitionOrder}.${sortOrder}`,
    targetText: '',
  });
  // Words and examples are given out of order on purpose. «книжка» must vanish, as it was matched
  // by a definition. Orders count from 0, so order 1 is titled "2.", and order 5, which has no
  // definition, gets a group of examples at the end.
  const groups = build(
    [
      word('том', { definitionOrder: 1, sortOrder: 2 }),
      word('книга', { definitionOrder: 1, sortOrder: 1 }),
      word('книжка', { matchedBy: 'definition' }),
    ],
    [],
    { definitions: ['a', 'b'], examples: [example(5, 1), example(0, 2), example(0, 1)] },
  );
  const summary = groups.map(({ title, items, examples }) => [
    title,
    items.map((item) => item.kind === 'word' && item.block.match?.entry.lemma),
    examples.map(({ sourceText }) => sourceText),
  ]);
  expect(summary).toEqual([
    ['1.', [], ['0.1', '0.2']],
    ['2.', ['книга', 'том'], []],
    ['相关例句', [], ['5.1']],
  ]);
});
