import { wordSenseStableKeyV1 } from '../../src/contracts';
import type {
  DictionaryDetailResponse,
  DictionaryRelation,
  DictionaryTranslation,
  GrammarStructuredDetail,
  RelatedPhrase,
} from '../../src/dictionary/dictionaryRecords';
import { findSenses } from './articles';
import { buildFormGroups, describeGrammar } from './grammar';
import { findLexeme, findWordsByForm, type Lexeme } from './morphology';
import { normalizePhrase, previewPhrase, type Lexicon } from './phrases';
import { WORD_SOURCE_FILE } from './search';
import type { DictionaryWord } from './words';

const RELATED_PHRASE_LIMIT = 12;

/** A word by its key; or all words that are written so, or else inflected so. */
export async function lookUpDetail(
  lexicon: Lexicon,
  { query, key }: { query: string; key?: string },
): Promise<DictionaryDetailResponse> {
  const { words } = lexicon;
  const named = key ? words.findByKey(key) : undefined;
  const written = named ? [named] : words.findByLemma(query);
  const found = written.length || key ? written : await findWordsByForm(words, query);
  const isForm = found.length > 0 && !words.findByLemma(query).includes(found[0]!);
  return {
    query,
    details: await Promise.all(found.map((word) => buildWordDetail(lexicon, word))),
    ...(isForm && query && { lookupMatch: { type: 'form', surface: query } }),
  };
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
    paradigmId: null,
    grammarLabels: Object.values(attributes),
    attributes,
    sections: groups.length ? [{ key: 'forms', title: '', groups }] : [],
    translations: [buildTranslation(word)],
    relations: listAspectPartners(lexicon, word),
    relatedPhrases: findRelatedPhrases(lexicon, word, lexeme),
    warnings: [],
    source: { files: [WORD_SOURCE_FILE] },
  };
}

function buildTranslation(word: DictionaryWord): DictionaryTranslation {
  const senses = findSenses(word).map((sense, order) => ({
    ...sense,
    key: wordSenseStableKeyV1(word.key, sense.meaning, order),
  }));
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
    examples: senses.flatMap(({ examples, key }) =>
      examples.map(({ russian, chinese }) => ({
        source: russian,
        target: chinese,
        sourceType: word.generatedSenses ? 'ai' : 'manual',
        wordSenseStableKey: key,
      })),
    ),
    references: [],
  };
}

/** «де́лать» names «сде́лать», and the other way round. */
function listAspectPartners({ words }: Lexicon, word: DictionaryWord): DictionaryRelation[] {
  if (word.partOfSpeech !== 'verb') return [];
  const verbs = words.list().filter((other) => other.partOfSpeech === 'verb');
  const perfective = verbs.filter((other) => word.perfectivePartners.includes(other.stress));
  const imperfective = verbs.filter((other) => other.perfectivePartners.includes(word.stress));
  return [
    ...perfective.map((other) => buildRelation(other, { relationType: 'в_сов', targetAspect: 'perfective' })),
    ...imperfective.map((other) =>
      buildRelation(other, { relationType: 'в_несов', targetAspect: 'imperfective' }),
    ),
  ].map((relation) => ({ ...relation, relationGroup: 'aspect' }));
}

function buildRelation(target: DictionaryWord, relation: Partial<DictionaryRelation>): DictionaryRelation {
  return {
    targetLemma: target.lemma,
    targetWordStableKey: target.key,
    targetPartOfSpeech: target.partOfSpeech,
    targetDefinitionPreview: target.meaning,
    ...relation,
  };
}

/** The phrases in which any form of the word stands. */
function findRelatedPhrases({ phrases }: Lexicon, word: DictionaryWord, lexeme?: Lexeme): RelatedPhrase[] {
  const forms = new Set([word.lemma, ...(lexeme?.forms ?? []).map((form) => form.text)].map(normalizePhrase));
  return phrases
    .list()
    .filter((phrase) => phrase.spelling.split(' ').some((part) => forms.has(part)))
    .slice(0, RELATED_PHRASE_LIMIT)
    .map((phrase) => ({
      phraseStableKey: phrase.key,
      text: phrase.text,
      definitionPreview: previewPhrase(phrase),
    }));
}
