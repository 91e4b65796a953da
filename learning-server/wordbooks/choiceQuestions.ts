import { createHash } from 'node:crypto';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { VOCAB_CHOICE_OPTION_KEYS } from '../../src/contracts';
import type {
  VocabChoiceAnswerRequest,
  VocabChoiceQuestion,
  VocabChoiceQuestionSet,
} from '../../src/vocab/vocabRecords';
import { ApiError } from '../apiError';
import type { Learner } from '../learners';
import type { Sent } from '../sent';
import { getPlaybackUrl } from '../speech/speech';
import type { World } from '../world';
import { describeProgress, findRange, getPartOfSpeechLabel, isFavorites, type LessonQuery } from './lessons';
import { readLibrary, type LibraryItem } from './library';
import type { StudySource } from './wordbooks';

type AskedQuestion = {
  item: LibraryItem;
  source: StudySource;
  correct: Sent<VocabChoiceQuestion>['options'][number];
};

/** Two questions for each word of a lesson: what it means, and which word means that. */
export function registerChoiceQuestions(api: FastifyInstance, world: World): void {
  const { learners, speech, wordbooks, writes } = world;
  const askedQuestions = new Map<string, AskedQuestion>();

  function describeSet(
    request: FastifyRequest,
    learner: Learner,
    source: StudySource,
    query: LessonQuery & { sessionKey?: string },
  ): Sent<VocabChoiceQuestionSet> {
    const { start, size } = findRange(source, query);
    const isLesson = query.groupSize !== undefined;
    const items = isLesson ? source.items.slice(start, start + size) : source.items;
    const session = hash(learner.id, query.sessionKey ?? '', source.id, start);
    const learned = wordbooks.learnedOf(learner);

    const questions = items.flatMap((item, place) => {
      // The same session gets the same options, and an item's two questions the same keys for them.
      const others = pickOthers(item, (other) => hash(session, item.id, other.id));
      const options = sortBy([item, ...others], (option) => hash(session, option.id, item.id));
      return (['meaning', 'word'] as const).map((questionType, typePlace): Sent<VocabChoiceQuestion> => {
        const isMeaning = questionType === 'meaning';
        const question: Sent<VocabChoiceQuestion> = {
          questionId: `${session.slice(0, 16)}-${item.id}-${questionType}`,
          collectionId: item.book.id,
          collectionItemId: item.id,
          wordStableKey: item.partOfSpeech === 'phrase' ? null : item.stableKey,
          questionType,
          promptText: isMeaning ? item.stress : item.meaning,
          detailQuery: item.text,
          currentPosition: 2 * place + typePlace + 1,
          total: 2 * items.length,
          options: options.map((option, optionPlace) => ({
            key: VOCAB_CHOICE_OPTION_KEYS[optionPlace]!,
            text: isMeaning ? option.meaning : option.stress,
            sortOrder: optionPlace + 1,
            distractorSource: option === item ? 'correct' : 'library',
            targetWordStableKey: option.stableKey,
          })),
          word: {
            collectionItemId: item.id,
            itemType: item.partOfSpeech === 'phrase' ? 'phrase' : 'word',
            wordStableKey: item.partOfSpeech === 'phrase' ? null : item.stableKey,
            displayWord: item.text,
            detailQuery: item.text,
            stressText: item.stress,
            partOfSpeech: item.partOfSpeech,
            partOfSpeechLabel: getPartOfSpeechLabel(item.partOfSpeech),
            grammarLabels: [],
            audioUrl: getPlaybackUrl(request, speech.remember(item.stress)),
            learned: learned.has(item.id),
          },
        };
        const correct = question.options[options.indexOf(item)]!;
        askedQuestions.set(question.questionId, { item, source, correct });
        return question;
      });
    });

    const { id, title, slug } = source;
    return {
      book: { id, title, slug, totalWords: source.items.length },
      progress: describeProgress(wordbooks, learner, source, size),
      state: questions.length > 0 ? 'ready' : 'empty',
      nextSourceCursor: isLesson && isFavorites(source) ? (source.items[start + size]?.id ?? null) : null,
      questions,
    };
  }

  function answer(learner: Learner, request: VocabChoiceAnswerRequest) {
    const { questionId, selectedOptionKey, idempotencyKey } = request;
    const asked = askedQuestions.get(questionId);
    if (!asked) throw new ApiError(404, '没有找到这道题，请重新进入本课。', 'choice-question-not-found');
    const { item, source, correct } = asked;
    const isCorrect = selectedOptionKey === correct.key;
    writes.answerOnce(learner, `${idempotencyKey} ${item.id}`, () => {
      if (isCorrect) wordbooks.learn(learner, item.id);
    });
    return {
      questionId,
      selectedOptionKey,
      correctOptionKey: correct.key,
      correctAnswerText: correct.text,
      correct: isCorrect,
      progress: describeProgress(wordbooks, learner, source),
    };
  }

  type SetQuery = { Querystring: LessonQuery & { sessionKey?: string } };
  api.get<SetQuery>('/dictionary/study/choice-questions', async (request) =>
    describeSet(
      request,
      learners.require(request),
      wordbooks.findBook(request.query.collectionId ?? ''),
      request.query,
    ),
  );
  api.get<SetQuery>('/dictionary/study/wordbook-favorites/choice-questions', async (request) => {
    const learner = learners.require(request);
    return describeSet(request, learner, wordbooks.getFavoritesSource(learner), request.query);
  });
  for (const path of ['/dictionary/study', '/dictionary/study/wordbook-favorites']) {
    api.post<{ Body: VocabChoiceAnswerRequest }>(`${path}/choice-questions/answer`, async (request) =>
      answer(learners.require(request), request.body),
    );
  }
}

/**
 * Three wrong options of the same kind, from the same wordbook as far as it has enough. None may be right too, and no
 * two may say the same.
 */
function pickOthers(item: LibraryItem, rank: (other: LibraryItem) => string): LibraryItem[] {
  const isPhrase = item.partOfSpeech === 'phrase';
  const library = [...readLibrary().itemsById.values()];
  const kin = library.filter(({ partOfSpeech }) => partOfSpeech === item.partOfSpeech);
  const pools = [
    kin.filter(({ book }) => book === item.book),
    kin,
    library.filter(({ partOfSpeech }) => (partOfSpeech === 'phrase') === isPhrase),
  ];

  const options = [item];
  for (const pool of pools) {
    if (options.length === VOCAB_CHOICE_OPTION_KEYS.length) break;
    for (const other of sortBy(pool, rank)) {
      if (options.length === VOCAB_CHOICE_OPTION_KEYS.length) break;
      if (!options.some((option) => meansTheSame(option, other))) options.push(other);
    }
  }
  return options.slice(1);
}

/** Rather too often than too seldom: 读 and 读完 count as the same. */
export function meansTheSame(one: LibraryItem, other: LibraryItem): boolean {
  if (one.text === other.text || one.nearSynonyms.includes(other.text)) return true;
  const otherMeanings = listMeanings(other);
  return listMeanings(one).some((meaning) =>
    otherMeanings.some((otherMeaning) => otherMeaning.includes(meaning) || meaning.includes(otherMeaning)),
  );
}

function listMeanings({ meaning }: LibraryItem): string[] {
  return meaning
    .replace(/（[^）]*）/g, '')
    .split(/[；，、]/)
    .map((one) => one.trim().replace(/(?<=.)[的地]$/, ''))
    .filter(Boolean);
}

export function sortBy<Entry>(entries: Entry[], rank: (entry: Entry) => string): Entry[] {
  return entries
    .map((entry) => ({ entry, place: rank(entry) }))
    .sort((one, other) => (one.place < other.place ? -1 : 1))
    .map(({ entry }) => entry);
}

export function hash(...parts: (string | number)[]): string {
  return createHash('sha256').update(parts.join('\n')).digest('hex');
}
