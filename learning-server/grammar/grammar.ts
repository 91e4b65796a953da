/*
 * Serves a grammar guide over HTTP: a filtered and paged list, single points, favourites, and
 * quizzes with their answers. The points are one shared array, while favourites and answers are
 * kept in memory under the learner's id and end with the process. Whether a point is learned is
 * stored nowhere; it is worked out from the answers on each request. Guests can read the list and
 * the points, but the favourite and quiz routes call `learners.require` before they touch
 * anything.
 */
import type { FastifyInstance } from 'fastify';
import { nowIso, removeRussianAccents } from '../../src/contracts';
import type {
  GrammarCategory,
  GrammarGuideAnswerResult,
  GrammarGuidePoint,
  GrammarGuidePointEntry,
  GrammarGuidePointList,
  GrammarGuideProgress,
  GrammarGuideQuiz,
} from '../../src/dictionary/grammar/grammarGuideRecords';
import { ApiError } from '../apiError';
import { cutPage, type PageQuery } from '../cutPage';
import { getOrCreate } from '../getOrCreate';
import { SAMPLE_SIGN_IN_CODE, type Learner } from '../learners';
import type { Sent } from '../sent';
import type { World } from '../world';
import { readGuide, type GuidePoint, type GuideQuestion } from './guide';

/**
 * The type follows what `createGrammar` returns, so a change there reaches every user of
 * `world.grammar`.
 */
declare module '../world' {
  interface World {
    grammar: ReturnType<typeof createGrammar>;
  }
}

/**
 * Only the choice is kept, not whether it was right: `describeResult` compares it with the correct
 * option each time.
 */
type Answer = { optionId: GrammarGuideAnswerResult['selectedOptionId']; answeredAt: string };

/** What the sample learner has done already. */
const SAMPLE_LEARNED_POINT_CODES = ['1.1', '2.1', '6.2'];
/**
 * Codes are places in the guide, chapter and then point, so they mean other points once the order
 * changes. A code that no point has is passed over silently.
 */
const SAMPLE_FAVORITE_POINT_CODES = ['2.1', '6.22', '20.5'];

/** The guide, and what each learner has made of it. */
export function createGrammar() {
  const points = readGuide();
  // Point ids by learner id.
  const favoriteIds = new Map<string, Set<string>>();
  // By learner id, then by question id.
  const answers = new Map<string, Map<string, Answer>>();

  // The empty set is stored before it is handed out, so an `add` by the caller changes what is
  // kept and not a copy.
  const favoritesOf = ({ id }: Learner) => getOrCreate(favoriteIds, id, () => new Set<string>());
  const answersOf = ({ id }: Learner) => getOrCreate(answers, id, () => new Map<string, Answer>());

  return {
    points,
    // Gives undefined for an unknown id; the routes use their own `findPoint`, which turns that
    // into a 404.
    findPoint: (id: string) => points.find((point) => point.id === id),
    favoritesOf,
    answersOf,
    answer(learner: Learner, { questionId }: GuideQuestion, optionId: Answer['optionId']) {
      const given = answersOf(learner);
      // The first answer counts.
      if (!given.has(questionId)) {
        given.set(questionId, { optionId, answeredAt: nowIso() });
      }
    },
  };
}

type PointPath = { Params: { id: string } };
/**
 * Query values arrive as text, so `favoriteOnly` is compared with 'true' and any other value
 * leaves the filter off.
 */
type ListQuery = PageQuery & { keyword?: string; categoryType?: GrammarCategory; favoriteOnly?: string };

export function registerGrammar(api: FastifyInstance, { grammar, learners }: World): void {
  const { points, favoritesOf, answersOf } = grammar;

  const sample = learners.findByCode(SAMPLE_SIGN_IN_CODE);
  if (sample) {
    for (const { id, code, questions } of points) {
      // This must come before the `continue` below: 6.22 is a favourite but not learned, and would
      // otherwise be skipped.
      if (SAMPLE_FAVORITE_POINT_CODES.includes(code)) favoritesOf(sample).add(id);
      if (!SAMPLE_LEARNED_POINT_CODES.includes(code)) continue;
      for (const question of questions) {
        // Answering every question rightly is what makes the point count as learned.
        grammar.answer(sample, question, question.correctOption.optionId);
      }
    }
  }

  function findPoint(id: string): GuidePoint {
    const point = grammar.findPoint(id);
    if (!point) throw new ApiError(404, '没有找到这个知识点。', 'grammar-point-not-found');
    return point;
  }

  /** A point is learned once all its questions have been answered, rightly or not. */
  function findLearnedAt({ questions }: GuidePoint, learner?: Learner): string | null {
    // Without questions there would be no latest time to return.
    if (!learner || questions.length === 0) return null;
    // An unanswered question leaves an empty text, and a single one is enough to make the point
    // not learned.
    const times = questions.map(({ questionId }) => answersOf(learner).get(questionId)?.answeredAt ?? '');
    // The latest answer is the moment of learning. Sorting as text finds it because the times
    // share one format, and it changes only the fresh array from `map`.
    return times.includes('') ? null : times.sort().at(-1)!;
  }

  // For a guest nothing is a favourite and nothing is learned.
  function describeEntry(point: GuidePoint, learner?: Learner): Sent<GrammarGuidePointEntry> {
    const { id, code, chapter, title } = point;
    const isFavorite = learner ? favoritesOf(learner).has(id) : false;
    return { id, code, chapter, title, isFavorite, learnedAt: findLearnedAt(point, learner) };
  }

  // Questions count one by one, points only when complete: two of three questions answered add 2
  // to the questions and 0 to the learned points.
  function describeProgress(learner: Learner): GrammarGuideProgress {
    return {
      learnedPoints: points.filter((point) => findLearnedAt(point, learner)).length,
      totalPoints: points.length,
      completedQuestionCount: answersOf(learner).size,
      totalQuestionCount: points.reduce((sum, { questions }) => sum + questions.length, 0),
      favoritePoints: favoritesOf(learner).size,
    };
  }

  function describeResult(question: GuideQuestion, { optionId }: Answer): GrammarGuideAnswerResult {
    const { questionId, correctOption, answerExplanation } = question;
    return {
      questionId,
      selectedOptionId: optionId,
      correctOptionId: correctOption.optionId,
      correct: optionId === correctOption.optionId,
      correctOptionText: correctOption.text,
      answerExplanation,
    };
  }

  api.get<{ Querystring: ListQuery }>(
    '/grammar-guide/points',
    async (request): Promise<Sent<GrammarGuidePointList>> => {
      const { keyword = '', categoryType, favoriteOnly } = request.query;
      const learner = learners.of(request);
      // All three conditions must hold. A guest who asks for favourites only gets an empty list,
      // not an error.
      const found = points.filter(
        (point) =>
          (!categoryType || point.category === categoryType) &&
          (favoriteOnly !== 'true' || (learner && favoritesOf(learner).has(point.id))) &&
          isAbout(point, keyword),
      );
      // Only the items are filtered and cut; the chapters and the progress below cover the whole
      // guide.
      const { items, meta } = cutPage(found, request.query);
      return {
        items: items.map((point) => describeEntry(point, learner)),
        chapters: listChapters(points),
        progress: learner && describeProgress(learner),
        meta,
      };
    },
  );

  api.get<PointPath>(
    '/grammar-guide/points/:id',
    async (request): Promise<Sent<{ point: GrammarGuidePoint }>> => {
      const point = findPoint(request.params.id);
      const { coreRules, explanation, examples } = point;
      return {
        point: { ...describeEntry(point, learners.of(request)), coreRules, explanation, examples },
      };
    },
  );

  api.post<PointPath>('/grammar-guide/points/:id/favorite', async (request) => {
    const learner = learners.require(request);
    const point = findPoint(request.params.id);
    // A set, so marking a point twice changes nothing, and the reply is the same.
    favoritesOf(learner).add(point.id);
    return describeEntry(point, learner);
  });
  api.delete<PointPath>('/grammar-guide/points/:id/favorite', async (request) => {
    const learner = learners.require(request);
    const point = findPoint(request.params.id);
    // Removing a point that was no favourite is no error either.
    favoritesOf(learner).delete(point.id);
    return describeEntry(point, learner);
  });

  api.get<PointPath>('/grammar-guide/points/:id/quiz', async (request): Promise<Sent<GrammarGuideQuiz>> => {
    const learner = learners.require(request);
    const { code, title, questions } = findPoint(request.params.id);
    return {
      point: { code, title },
      questions: questions.map((question) => {
        // The fields are picked by hand so that `correctOption` and the explanation stay on the
        // server until the learner has answered.
        const { questionId, prompt, options } = question;
        const answer = answersOf(learner).get(questionId);
        return {
          questionId,
          prompt,
          options,
          previousAttempt: answer ? describeResult(question, answer) : null,
        };
      }),
    };
  });

  api.post<PointPath & { Body: { questionId: string; selectedOptionId: string } }>(
    '/grammar-guide/points/:id/quiz/answers',
    async (request) => {
      const learner = learners.require(request);
      const { questionId, selectedOptionId } = request.body;
      const question = findPoint(request.params.id).questions.find((each) => each.questionId === questionId);
      // An unknown question gives undefined here and fails the same test as an unknown option. The
      // question must belong to the point in the path.
      if (!question?.options.some(({ optionId }) => optionId === selectedOptionId)) {
        throw new ApiError(404, '没有找到这道题或这个选项。', 'grammar-question-not-found');
      }
      grammar.answer(learner, question, selectedOptionId);
      // The stored answer is read back, not the one just sent: whoever chose A and later sends B
      // gets the result for A again.
      return describeResult(question, answersOf(learner).get(questionId)!);
    },
  );
}

/**
 * A map keeps the place of a key that is set again, so chapters come out in the order of their
 * first point. Three points of one chapter count 0 + 1, then 2, then 3.
 */
function listChapters(points: GuidePoint[]): GrammarGuidePointList['chapters'] {
  const chapters = new Map<string, GrammarGuidePointList['chapters'][number]>();
  for (const { chapter, category } of points) {
    const { pointCount } = chapters.get(chapter) ?? { pointCount: 0 };
    chapters.set(chapter, { categoryType: category, pointCount: pointCount + 1 });
  }
  return [...chapters.values()];
}

/** Whether the point's name, place or rules have every word of the search. */
function isAbout({ code, chapter, title, coreRules }: GuidePoint, keyword: string): boolean {
  // An empty keyword splits into one empty word, which every text includes, so all points match.
  // Blanks around the keyword do no harm for the same reason.
  const text = normalizeForSearch([code, chapter, title, coreRules].join(' '));
  return normalizeForSearch(keyword)
    .split(/\s+/)
    .every((word) => text.includes(word));
}

/**
 * Both the text and the keyword must pass through this, or they would not meet. Lowercasing comes
 * before the replacement, which knows only the small ё.
 */
function normalizeForSearch(text: string): string {
  return removeRussianAccents(text).toLowerCase().replaceAll('ё', 'е');
}
