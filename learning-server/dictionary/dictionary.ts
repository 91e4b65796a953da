import type { FastifyInstance } from 'fastify';
import type {
  DictionaryPhraseDetail,
  DictionaryVocabStatus,
  UserPhraseVocabEntry,
  UserVocabEntry,
} from '../../src/dictionary/dictionaryRecords';
import { ApiError } from '../apiError';
import type { World } from '../server';
import { registerContentCorrections, type ContentCorrection } from './contentCorrections';
import { createExplanations } from './explanations';
import { registerGenerations } from './generations';
import { createDictionaryPhrases, previewPhrase, type DictionaryPhrase } from './phrases';
import { searchDictionary } from './search';
import { createVocabularyBook } from './vocabularyBook';
import { lookUpDetail } from './wordDetail';
import { createDictionaryWords, type DictionaryWord } from './words';

export function createDictionary() {
  return {
    words: createDictionaryWords(),
    phrases: createDictionaryPhrases(),
    savedWords: createVocabularyBook(),
    savedPhrases: createVocabularyBook(),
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

type PageQuery = { page?: string; pageSize?: string };

const DEFAULT_PAGE_SIZE = 20;

function registerVocabularyBook(api: FastifyInstance, { dictionary, learners }: World): void {
  const { words, phrases, savedWords, savedPhrases } = dictionary;

  function describeWord(item: { key: string; wrongCount: number }): UserVocabEntry[] {
    const word = words.findByKey(item.key);
    return word ? [{ ...describeSavedWord(word), wrongCount: item.wrongCount }] : [];
  }

  function describePhrase({ key }: { key: string }): UserPhraseVocabEntry[] {
    const phrase = phrases.findByKey(key);
    return phrase
      ? [{ phraseStableKey: key, text: phrase.text, definitionPreview: previewPhrase(phrase) }]
      : [];
  }

  api.get<{ Querystring: PageQuery & { sort?: string } }>('/dictionary/vocab/entries', async (request) => {
    const items = [...savedWords.list(learners.require(request))];
    if (request.query.sort === 'wrong_count_desc') items.sort((a, b) => b.wrongCount - a.wrongCount);
    return cutPage(items.flatMap(describeWord), request.query);
  });
  api.get<{ Querystring: PageQuery }>('/dictionary/vocab/phrases/entries', async (request) =>
    cutPage(savedPhrases.list(learners.require(request)).flatMap(describePhrase), request.query),
  );

  const books = [
    { path: '/dictionary/vocab', name: 'wordStableKey', book: savedWords, find: words.findByKey },
    {
      path: '/dictionary/vocab/phrases',
      name: 'phraseStableKey',
      book: savedPhrases,
      find: phrases.findByKey,
    },
  ] as const;
  for (const { path, name, book, find } of books) {
    const readKey = (fields: Record<string, unknown>) => {
      const key = String(fields[name] ?? '');
      if (!find(key)) throw new ApiError(404, '词典里没有这个词条。', 'vocab-entry-not-found');
      return key;
    };
    const buildStatus = (key: string, saved: boolean): DictionaryVocabStatus => ({
      [name]: key,
      saved,
      status: saved ? 'saved' : 'removed',
    });

    api.get<{ Querystring: Record<string, string> }>(`${path}/status`, async (request) => {
      const learner = learners.require(request);
      const key = readKey(request.query);
      return buildStatus(key, book.has(learner, key));
    });
    api.post<{ Body: { idempotencyKey: string; reviewContext?: object } }>(
      `${path}/entries`,
      async (request) => {
        const learner = learners.require(request);
        const { idempotencyKey, reviewContext } = request.body;
        const key = readKey(request.body);
        book.save(learner, key, { idempotencyKey, isWrongAnswer: Boolean(reviewContext) });
        return buildStatus(key, book.has(learner, key));
      },
    );
    api.delete<{ Querystring: Record<string, string> }>(`${path}/entries`, async (request) => {
      const learner = learners.require(request);
      const key = readKey(request.query);
      book.remove(learner, key, request.query.idempotencyKey ?? '');
      return buildStatus(key, book.has(learner, key));
    });
  }
}

function describeSavedWord({ key, lemma, partOfSpeech, meaning }: DictionaryWord) {
  return { wordStableKey: key, lemma, partOfSpeech, definitionPreview: meaning };
}

function cutPage<Item>(all: Item[], query: PageQuery) {
  const page = Math.max(1, Number(query.page) || 1);
  const pageSize = Math.max(1, Number(query.pageSize) || DEFAULT_PAGE_SIZE);
  const total = all.length;
  return {
    items: all.slice((page - 1) * pageSize, page * pageSize),
    meta: { page, pageSize, total, totalPages: Math.ceil(total / pageSize) },
  };
}
