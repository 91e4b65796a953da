import type { FastifyInstance } from 'fastify';
import { phraseStableKeyV2 } from '../../src/contracts';
import type { UserPhraseVocabEntry, UserVocabEntry } from '../../src/dictionary/dictionaryRecords';
import { ApiError } from '../apiError';
import { cutPage, type PageQuery } from '../cutPage';
import { SAMPLE_SIGN_IN_CODE, type Learner } from '../learners';
import type { SavedItem } from '../savedItems';
import { sortMistakes } from '../sortMistakes';
import type { World } from '../world';
import { readWordKey } from './articles';
import { previewPhrase } from './phrases';

/** What the sample learner has saved; a number says how often the word went wrong. */
const SAMPLE_WORDS = `путеше́ствие | noun
  расписа́ние | noun | 2
  вы́ставка | noun
  опа́здывать | verb | 4
  самостоя́тельный | adjective | 1
  впечатле́ние | noun | 3
  договори́ться | verb | 1
  удо́бный | adjective
  зави́сеть | verb | 5
  привы́чка | noun
  дости́чь | verb | 2
  необходи́мый | adjective
  сосе́д | noun
  здоро́ваться | verb | 1
  де́тство | noun
  гости́ница | noun
  вспо́мнить | verb | 1
  подро́бно | adverb | 2
  тетра́дь | noun
  за́втракать | verb
  ве́тер | noun
  бере́чь | verb | 3
  ре́дко | adverb
  пода́рок | noun`.split('\n');
const SAMPLE_PHRASES = ['на самом деле', 'в конце концов', 'иметь в виду', 'как две капли воды'];

type KeyFields = Record<string, string | undefined>;

export function registerVocabularyBook(api: FastifyInstance, { dictionary, learners, writes }: World): void {
  const { words, phrases, savedWords, savedPhrases } = dictionary;

  const sample = learners.findByCode(SAMPLE_SIGN_IN_CODE);
  if (sample) {
    for (const line of SAMPLE_WORDS) {
      savedWords.save(sample, readWordKey(line), Number(line.split('|')[2] ?? 0));
    }
    for (const text of SAMPLE_PHRASES) savedPhrases.save(sample, phraseStableKeyV2(text));
  }

  function describeWord({ key, wrongCount }: SavedItem): UserVocabEntry[] {
    const word = words.findByKey(key);
    if (!word) return [];
    const { lemma, partOfSpeech, meaning } = word;
    return [{ wordStableKey: key, lemma, partOfSpeech, definitionPreview: meaning, wrongCount }];
  }

  function describePhrase({ key }: SavedItem): UserPhraseVocabEntry[] {
    const phrase = phrases.findByKey(key);
    if (!phrase) return [];
    return [{ phraseStableKey: key, text: phrase.text, definitionPreview: previewPhrase(phrase) }];
  }

  api.get<{ Querystring: PageQuery & { sort?: string } }>('/dictionary/vocab/entries', async (request) => {
    const items = sortMistakes(savedWords.list(learners.require(request)), request.query.sort);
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
    const readKey = (fields: KeyFields) => {
      const key = fields[name] ?? '';
      if (!find(key)) throw new ApiError(404, '词典里没有这个词条。', 'vocab-entry-not-found');
      return key;
    };
    const describeStatus = (learner: Learner, key: string) => {
      const saved = book.has(learner, key);
      return { [name]: key, saved, status: saved ? 'saved' : 'removed' };
    };

    api.get<{ Querystring: KeyFields }>(`${path}/status`, async (request) =>
      describeStatus(learners.require(request), readKey(request.query)),
    );
    api.post<{ Body: KeyFields & { idempotencyKey: string; reviewContext?: unknown } }>(
      `${path}/entries`,
      async (request) => {
        const learner = learners.require(request);
        const { idempotencyKey, reviewContext } = request.body;
        const key = readKey(request.body as KeyFields);
        // A context comes only with the wrong answers of an exercise.
        writes.answerOnce(learner, idempotencyKey, () => book.save(learner, key, reviewContext ? 1 : 0));
        return describeStatus(learner, key);
      },
    );
    api.delete<{ Querystring: KeyFields }>(`${path}/entries`, async (request) => {
      const learner = learners.require(request);
      const key = readKey(request.query);
      writes.answerOnce(learner, request.query.idempotencyKey ?? '', () => book.remove(learner, key));
      return describeStatus(learner, key);
    });
  }
}
