import type {
  DictionaryPhraseMatch,
  DictionarySearchResponse,
  DictionaryWordEntry,
  DictionaryWordMatch,
} from '../../src/dictionary/dictionaryRecords';
import {
  measureEditDistance,
  normalizeRussianLookupText,
  normalizeRussianStressLookupText,
} from '../../src/contracts';
import { findSenses } from './articles';
import { findWordsByForm } from './morphology';
import { normalizePhrase, previewPhrase, type DictionaryPhrase, type Lexicon } from './phrases';
import { findSentences } from './sentences';
import type { DictionaryWord } from './words';

/** Names the table, so that an entry can be told from one of another source. */
export const WORD_SOURCE_FILE = 'starter';
const WORD_LIMIT = 30;
const PHRASE_LIMIT = 50;

type Found = Pick<DictionarySearchResponse, 'matches' | 'phraseMatches' | 'chineseLookup'> & {
  isExhaustive?: boolean;
};

export async function searchDictionary(
  lexicon: Lexicon,
  query: string,
  mode?: string,
): Promise<DictionarySearchResponse> {
  const { isExhaustive = false, ...found } = await findMatches(lexicon, query.trim(), mode);
  return {
    query,
    configured: true,
    totals: { matches: found.matches.length, phraseMatches: found.phraseMatches.length },
    coverage: { exhaustive: isExhaustive },
    ...found,
  };
}

async function findMatches(lexicon: Lexicon, query: string, mode?: string): Promise<Found> {
  if (mode === 'chinese') return findByChineseHeadword(lexicon, query.normalize('NFKC'));
  if (mode === 'phrase') return findPhrases(lexicon, query);
  const matches = await findWords(lexicon, query);
  return { matches, phraseMatches: mode === 'word' ? [] : findPhrases(lexicon, query).phraseMatches };
}

/** The word itself, words that are inflected so, words that begin so; else words that are nearly spelled so. */
async function findWords({ words }: Lexicon, query: string): Promise<DictionaryWordMatch[]> {
  const spelling = normalizeRussianLookupText(query);
  if (!spelling) return [];
  const inflected = (await findWordsByForm(words, normalizeRussianStressLookupText(query))).filter(
    (word) => word.spelling !== spelling,
  );
  const beginning = words
    .list()
    .filter((word) => word.spelling.startsWith(spelling) && !inflected.includes(word))
    .sort(compareWords)
    .map((word) => ({ word, match: buildWordMatch(word, { matchedBy: 'lemma', matchedText: word.lemma }) }));
  const matches = [
    ...beginning.filter(({ word }) => word.spelling === spelling).map(({ match }) => match),
    ...inflected.map((word) =>
      buildWordMatch(word, { matchedBy: 'form', matchedForms: [{ surface: query }], matchedText: query }),
    ),
    ...beginning.filter(({ word }) => word.spelling !== spelling).map(({ match }) => match),
  ];
  return (matches.length ? matches : findSimilarWords(words.list(), query)).slice(0, WORD_LIMIT);
}

function findSimilarWords(words: DictionaryWord[], query: string): DictionaryWordMatch[] {
  const spelling = normalizeRussianLookupText(query);
  return findSimilar(words, spelling)
    .sort((a, b) => b.similarity - a.similarity || compareWords(a.item, b.item))
    .map(({ item, similarity }) =>
      buildWordMatch(item, {
        matchedBy: 'fuzzyLemma',
        matchedText: item.lemma,
        correctedFrom: query,
        similarity,
      }),
    );
}

function findPhrases({ phrases }: Lexicon, query: string): Found {
  const spelling = normalizePhrase(query);
  const containing = phrases
    .list()
    .filter((phrase) => spelling && phrase.spelling.includes(spelling))
    .sort((a, b) => a.spelling.length - b.spelling.length);
  if (containing.length) {
    return {
      matches: [],
      phraseMatches: containing
        .slice(0, PHRASE_LIMIT)
        .map((phrase) =>
          buildPhraseMatch(phrase, { matchedBy: phrase.spelling === spelling ? 'text' : 'contains' }),
        ),
      // The application would look for a longer text in these, but its commas need not be ours.
      isExhaustive:
        containing.length <= PHRASE_LIMIT && !containing.some(({ text }) => /[^\p{L}\s-]/u.test(text)),
    };
  }
  const similar = findSimilar(phrases.list(), spelling).sort((a, b) => b.similarity - a.similarity);
  return {
    matches: [],
    phraseMatches: similar.map(({ item, similarity }) =>
      buildPhraseMatch(item, { matchedBy: 'text', correctedFrom: query, similarity }),
    ),
  };
}

/**
 * Each Russian word for the headword is a definition of its own, together with its perfective partner;
 * what else the word means tells the definitions apart.
 */
async function findByChineseHeadword({ words, phrases }: Lexicon, headword: string): Promise<Found> {
  const found = words.list().filter((word) => word.headwords.includes(headword));
  const partners = new Set(found.flatMap((word) => word.perfectivePartners));
  const heads = found
    .filter((word) => !partners.has(word.stress) || word.partOfSpeech !== 'verb')
    .sort((a, b) => a.headwords.indexOf(headword) - b.headwords.indexOf(headword) || compareWords(a, b));
  const definitions = heads.map((word) => [
    word,
    ...word.perfectivePartners.flatMap((partner) => words.findByLemma(partner)),
  ]);
  const saidSo = phrases
    .list()
    .filter((phrase) => phrase.senses.some((sense) => sense.meaning.split('；').includes(headword)));

  const examples = await Promise.all(
    heads.map(async (word, definitionOrder) => {
      const found = await findSentences(words, word, { chinese: headword, limit: 2 });
      return found.map(({ russian, chinese }, sortOrder) => ({
        definitionOrder,
        sortOrder,
        sourceText: russian,
        targetText: chinese,
      }));
    }),
  );

  return {
    matches: definitions.flatMap((group, definitionOrder) =>
      group.map((word, sortOrder) =>
        buildWordMatch(word, {
          matchedBy: 'chineseHeadword',
          matchedHeadword: headword,
          definitionOrder,
          sortOrder,
        }),
      ),
    ),
    phraseMatches: saidSo.map((phrase, place) =>
      buildPhraseMatch(phrase, {
        matchedBy: 'chineseHeadword',
        matchedHeadword: headword,
        definitionOrder: definitions.length + place,
        sortOrder: 0,
      }),
    ),
    chineseLookup: {
      headword,
      definitions: [
        ...definitions.map((group) => describeForChinese(group, headword)),
        ...saidSo.map((phrase) => phrase.text),
      ],
      examples: examples.flat(),
    },
  };
}

/** «дом（房子；楼房）» among the words for 家. */
function describeForChinese(group: DictionaryWord[], headword: string): string {
  const meanings = group[0]?.meaning.replace(/（[^）]*）/g, '').split('；') ?? [];
  const others = meanings.filter((meaning) => meaning && meaning !== headword);
  return group.map((word) => word.lemma).join('; ') + (others.length ? `（${others.join('；')}）` : '');
}

function buildWordMatch(
  word: DictionaryWord,
  match: Partial<DictionaryWordMatch> & Pick<DictionaryWordMatch, 'matchedBy'>,
): DictionaryWordMatch {
  return { entry: buildWordEntry(word), matchedForms: [], ...match };
}

/** Forms and attributes stand in the detail. */
function buildWordEntry(word: DictionaryWord): DictionaryWordEntry {
  return {
    wordStableKey: word.key,
    lemma: word.lemma,
    stress: word.stress,
    partOfSpeech: word.partOfSpeech,
    partOfSpeechCode: word.partOfSpeech,
    sourceFile: WORD_SOURCE_FILE,
    attributes: {},
    forms: [],
    translations: [
      {
        source: WORD_SOURCE_FILE,
        sourceFile: WORD_SOURCE_FILE,
        direction: 'ru-zh',
        headword: word.lemma,
        definitions: findSenses(word).map(({ meaning }) => ({ text: meaning })),
        examples: [],
        references: [],
      },
    ],
  };
}

function buildPhraseMatch(
  phrase: DictionaryPhrase,
  match: Partial<DictionaryPhraseMatch> & Pick<DictionaryPhraseMatch, 'matchedBy'>,
): DictionaryPhraseMatch {
  return {
    phraseStableKey: phrase.key,
    text: phrase.text,
    normalizedText: phrase.spelling,
    definitionPreview: previewPhrase(phrase),
    ...match,
  };
}

function compareWords(a: DictionaryWord, b: DictionaryWord): number {
  return a.rank - b.rank || a.spelling.localeCompare(b.spelling, 'ru');
}

/** The nearest of them. One wrong letter in five is a slip. */
function findSimilar<Item extends { spelling: string }>(items: Item[], spelling: string) {
  const limit = Math.min(2, Math.ceil(spelling.length / 5));
  if (spelling.length < 3) return [];
  const near = items
    .filter((item) => Math.abs(item.spelling.length - spelling.length) <= limit)
    .map((item) => ({ item, distance: measureEditDistance(item.spelling, spelling) }));
  const least = Math.min(limit, ...near.map(({ distance }) => distance));
  return near
    .filter(({ distance }) => distance === least)
    .map(({ item }) => {
      const length = Math.max(item.spelling.length, spelling.length);
      return { item, similarity: (length - least) / length };
    });
}
