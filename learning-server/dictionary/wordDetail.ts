import { wordSenseStableKeyV1 } from '../../src/contracts';
import type {
  DictionaryDetailResponse,
  DictionaryTranslation,
  GrammarStructuredDetail,
  RelatedPhrase,
} from '../../src/dictionary/dictionaryRecords';
import { findSenses, readUsualExamples } from './articles';
import type { ExamplePair } from './content';
import { buildFormGroups, describeGrammar } from './wordForms';
import { findLexeme, findOwners, findWordsByForm, listWrittenForms } from './morphology';
import { previewPhrase, type DictionaryPhrase, type Lexicon } from './phrases';
import { listRelations } from './relations';
import { WORD_SOURCE_FILE } from './search';
import { findSentences, listWords } from './sentences';
import { findUsualReading } from './usualReadings';
import type { DictionaryWord, DictionaryWords } from './words';

const RELATED_PHRASE_LIMIT = 12;
const BORROWED_EXAMPLE_LIMIT = 3;
const REVERSE_WORD_LIMIT = 8;

/** A word by its key; or else what texts usually mean by it, all words that are written so, or are inflected so. */
export async function lookUpDetail(
  lexicon: Lexicon,
  { query, key = '' }: { query: string; key?: string },
): Promise<DictionaryDetailResponse> {
  const { words } = lexicon;
  const named = words.findByKey(key);
  const written = words.findByLemma(query);
  const found = named
    ? [named]
    : (findUsualReading(words, query) ?? (written.length ? written : await findWordsByForm(words, query)));
  const isForm = query && found[0] && !written.includes(found[0]);
  const details = await Promise.all(found.map((word) => buildWordDetail(lexicon, word)));
  return {
    query,
    details: details.map((detail, place) => numberSenses(detail, place, details)),
    ...(isForm && { lookupMatch: { type: 'form', surface: query } }),
  };
}

const NUMERALS = ['I', 'II', 'III', 'IV', 'V'];

/** «печь», the stove and the verb, is shown as one entry: its meanings are told apart by a numeral. */
function numberSenses(
  detail: GrammarStructuredDetail,
  place: number,
  details: GrammarStructuredDetail[],
): GrammarStructuredDetail {
  const marker = NUMERALS[place];
  if (!marker || details.filter(({ stress }) => stress === detail.stress).length < 2) return detail;
  const senseSection = { marker, order: place + 1, partOfSpeech: detail.partOfSpeech };
  const translations = detail.translations?.map((translation) => ({
    ...translation,
    definitions: translation.definitions.map((definition) => ({ ...definition, senseSection })),
  }));
  const sections = detail.sections.map((section) => ({ ...section, title: '词形' }));
  // Merged, the Chinese words of both would stand under the first of them.
  return { ...detail, translations, sections, reverseTranslations: [] };
}

export async function buildWordDetail(
  lexicon: Lexicon,
  word: DictionaryWord,
): Promise<GrammarStructuredDetail> {
  const lexeme = await findLexeme(word);
  const attributes = lexeme ? describeGrammar(lexeme) : {};
  const groups = lexeme ? buildFormGroups(lexeme) : [];
  return {
    wordStableKey: word.key,
    lemma: word.lemma,
    normalizedLemma: word.spelling,
    headword: word.lemma,
    ...(word.partOfSpeech === 'verb' && { infinitive: word.lemma }),
    stress: word.stress,
    pronunciationText: word.stress,
    partOfSpeech: word.partOfSpeech,
    grammarLabels: Object.values(attributes),
    attributes,
    sections: groups.length ? [{ key: 'forms', title: '', groups }] : [],
    translations: [await buildTranslation(lexicon.words, word)],
    reverseTranslations: listReverseTranslations(lexicon.words, word),
    relations: listRelations(lexicon.words, word),
    relatedPhrases: await findRelatedPhrases(lexicon, word),
    warnings: [],
    source: { files: [WORD_SOURCE_FILE] },
  };
}

async function buildTranslation(
  words: DictionaryWords,
  word: DictionaryWord,
): Promise<DictionaryTranslation> {
  const senses = findSenses(word).map((sense, order) => ({
    ...sense,
    key: wordSenseStableKeyV1(word.key, sense.meaning, order),
  }));
  const ownExamples = senses.flatMap(({ examples, key }) =>
    examples.map((example) => ({
      ...buildExample(example, Boolean(word.generatedSenses)),
      wordSenseStableKey: key,
    })),
  );
  const usualExample = readUsualExamples().get(word.key);
  const otherExamples = ownExamples.length
    ? []
    : usualExample
      ? [usualExample]
      : await findSentences(words, word, { limit: BORROWED_EXAMPLE_LIMIT });
  // Words that are spelled alike share a page: there each sentence stands with its own.
  const wordSenseStableKey = senses.length === 1 ? senses[0]!.key : undefined;
  return {
    source: WORD_SOURCE_FILE,
    sourceFile: WORD_SOURCE_FILE,
    direction: 'ru-zh',
    headword: word.lemma,
    definitions: senses.map(({ meaning, key }) => ({
      text: meaning,
      wordSenseStableKey: key,
      ...(word.generatedSenses && { source: 'ai' }),
    })),
    examples: [
      ...ownExamples,
      ...otherExamples.map((example) => ({ ...buildExample(example, false), wordSenseStableKey })),
    ],
    references: [],
  };
}

/** What else is found under a Chinese word for this one: 说 is «говори́ть» and «сказа́ть». The application shows one. */
function listReverseTranslations(words: DictionaryWords, word: DictionaryWord): DictionaryTranslation[] {
  const listWords = (headword: string) =>
    words
      .list()
      .filter((other) => other.partOfSpeech === word.partOfSpeech && other.headwords.includes(headword))
      .sort((a, b) => a.rank - b.rank)
      .slice(0, REVERSE_WORD_LIMIT);
  const headword = word.headwords.find((one) => listWords(one).length > 1);
  if (!headword) return [];
  return [
    {
      source: WORD_SOURCE_FILE,
      sourceFile: WORD_SOURCE_FILE,
      direction: 'zh-ru',
      headword,
      definitions: [
        {
          text: listWords(headword)
            .map((other) => other.stress)
            .join('; '),
        },
      ],
      examples: [],
      references: [],
    },
  ];
}

function buildExample({ russian, chinese }: ExamplePair, isGenerated: boolean) {
  return { source: russian, target: chinese, sourceType: isGenerated ? 'ai' : 'manual' };
}

/** Nearly every phrase has some of them, and tells nothing of them. */
const LITTLE_WORDS = ['preposition', 'conjunction', 'particle'];

/** The phrases in which the word, and surely no other, stands in any form, the shortest first. */
async function findRelatedPhrases(
  { phrases, words }: Lexicon,
  word: DictionaryWord,
): Promise<RelatedPhrase[]> {
  const forms = LITTLE_WORDS.includes(word.partOfSpeech) ? new Set<string>() : await listWrittenForms(word);
  const related: DictionaryPhrase[] = [];
  for (const phrase of phrases.list()) {
    const found = listWords(phrase.stress).filter((form) => forms.has(form));
    const owners = await Promise.all(found.map((form) => findOwners(words, form)));
    const isSure = owners.some((list) => list.every((owner) => owner === word));
    if ((isSure || phrase.wordKeys.includes(word.key)) && !phrase.strangerKeys.includes(word.key)) {
      related.push(phrase);
    }
  }
  return related
    .sort((a, b) => a.text.length - b.text.length)
    .slice(0, RELATED_PHRASE_LIMIT)
    .map((phrase) => ({
      phraseStableKey: phrase.key,
      text: phrase.text,
      definitionPreview: previewPhrase(phrase),
    }));
}
