import type { FastifyInstance } from 'fastify';
import type { DictionaryPhraseDetail } from '../../src/dictionary/dictionaryRecords';
import { ApiError } from '../apiError';
import { createSavedItems } from '../savedItems';
import type { World } from '../world';
import { registerContentCorrections, type ContentCorrection } from './contentCorrections';
import { createExplanations } from './explanations';
import { registerGenerations } from './generations';
import { createDictionaryPhrases, previewPhrase, type DictionaryPhrase } from './phrases';
import { searchDictionary } from './search';
import { registerVocabularyBook } from './vocabularyBook';
import { lookUpDetail } from './wordDetail';
import { createDictionaryWords } from './words';

declare module '../world' {
  interface World {
    dictionary: ReturnType<typeof createDictionary>;
  }
}

export function createDictionary() {
  return {
    words: createDictionaryWords(),
    phrases: createDictionaryPhrases(),
    savedWords: createSavedItems(),
    savedPhrases: createSavedItems(),
    explanations: createExplanations(),
    /** The learners' reports, oldest first. */
    corrections: [] as ContentCorrection[],
  };
}

/** Looking up words and phrases, and the learner's vocabulary book. */
export function registerDictionary(api: FastifyInstance, world: World): void {
  const { dictionary } = world;

  api.get<{ Querystring: { q?: string; mode?: string } }>(
    '/dictionary/grammarengine/search',
    async ({ query: { q = '', mode } }) => searchDictionary(dictionary, q, mode),
  );

  api.get<{ Querystring: { q?: string; wordStableKey?: string } }>(
    '/dictionary/grammarengine/detail',
    async ({ query: { q = '', wordStableKey } }) =>
      lookUpDetail(dictionary, { query: q, key: wordStableKey }),
  );

  api.get<{ Querystring: { phraseStableKey?: string } }>(
    '/dictionary/phrases/detail',
    async ({ query: { phraseStableKey = '' } }) => ({
      phrase: buildPhraseDetail(findPhrase(phraseStableKey)),
    }),
  );

  api.post<{ Body: { wordStableKey: string } }>(
    '/dictionary/grammarengine/ai-explanation',
    async ({ body: { wordStableKey } }) => {
      const word = dictionary.words.findByKey(wordStableKey);
      if (!word) throw new ApiError(404, '没有找到这个单词。', 'word-not-found');
      return dictionary.explanations.ask(dictionary, word);
    },
  );

  registerVocabularyBook(api, world);
  registerGenerations(api, world);
  registerContentCorrections(api, world);

  function findPhrase(key: string): DictionaryPhrase {
    const phrase = dictionary.phrases.findByKey(key);
    if (!phrase) throw new ApiError(404, '没有找到这个短语。', 'phrase-not-found');
    return phrase;
  }
}

function buildPhraseDetail(phrase: DictionaryPhrase): DictionaryPhraseDetail {
  return {
    phraseStableKey: phrase.key,
    text: phrase.text,
    pronunciationText: phrase.stress,
    definitionPreview: previewPhrase(phrase),
    examples: phrase.senses.flatMap((sense) =>
      sense.examples.map(({ russian, chinese }) => ({ source: russian, target: chinese })),
    ),
  };
}
