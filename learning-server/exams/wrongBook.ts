import type { FastifyInstance } from 'fastify';
import { QUESTION_CONTENT_CATEGORIES } from '../../src/contracts';
import type {
  ExamPaperAttempt,
  ExamPaperWrongBookState,
  ExamPaperWrongQuestionPage,
  ExamPaperWrongQuestionQuery,
  ExamPaperWrongReviewRequest,
  ExamPaperWrongSort,
} from '../../src/exam/examPaperRecords';
import { cutPage, type PageQuery } from '../cutPage';
import { getOrCreate } from '../getOrCreate';
import type { Learner } from '../learners';
import type { World } from '../world';
import type { Sent } from '../sent';
import { sortMistakes } from '../sortMistakes';
import type { PaperGroup } from './papers';

type WrongGroup = { group: PaperGroup; questionIds: string[]; manuallyAdded: boolean; wrongCount: number };

export type WrongBook = ReturnType<typeof createWrongBook>;

/** The groups that learners answered wrong or put aside by hand. */
export function createWrongBook() {
  const groupsByLearner = new Map<string, Map<string, WrongGroup>>();
  const open = ({ id }: Learner) => getOrCreate(groupsByLearner, id, () => new Map<string, WrongGroup>());
  const find = (learner: Learner, { id }: PaperGroup) => open(learner).get(id);

  return {
    find,
    /** The newest first, or those with the most wrong answers. */
    list: (learner: Learner, sort?: ExamPaperWrongSort): WrongGroup[] =>
      sortMistakes([...open(learner).values()].reverse(), sort),
    add(learner: Learner, group: PaperGroup) {
      const questionIds = group.questions.map(({ question }) => question.id);
      const wrongCount = find(learner, group)?.wrongCount ?? 0;
      open(learner).set(group.id, { group, questionIds, manuallyAdded: true, wrongCount });
    },
    remove: (learner: Learner, groupId: string) => void open(learner).delete(groupId),
    /** A wrong answer puts a question into the book. In a review, any other takes it out, unless it was put there by hand. */
    takeAttempts(learner: Learner, group: PaperGroup, attempts: Sent<ExamPaperAttempt>[], isReview: boolean) {
      const listIds = (areWrong: boolean) =>
        attempts
          .filter(({ answer, correctness }) => answer && (correctness === 'incorrect') === areWrong)
          .map(({ paperQuestionId }) => paperQuestionId);
      const wrongIds = listIds(true);
      const solvedIds = isReview ? listIds(false) : [];
      const earlier = find(learner, group);
      const wrongCount = (earlier?.wrongCount ?? 0) + (wrongIds.length ? 1 : 0);
      if (earlier?.manuallyAdded) return void (earlier.wrongCount = wrongCount);

      const questionIds = [...new Set([...(earlier?.questionIds ?? []), ...wrongIds])].filter(
        (id) => !solvedIds.includes(id),
      );
      if (questionIds.length === 0) return void open(learner).delete(group.id);
      open(learner).set(group.id, { group, questionIds, manuallyAdded: false, wrongCount });
    },
    describeState(learner: Learner, group: PaperGroup): ExamPaperWrongBookState {
      const found = find(learner, group);
      return {
        included: Boolean(found),
        manuallyAdded: found?.manuallyAdded ?? false,
        includedQuestionCount: found?.questionIds.length ?? 0,
      };
    },
  };
}

type WrongGroupFields = { paperGroupId?: string; idempotencyKey?: string };

export function registerWrongBook(api: FastifyInstance, { exams, learners, writes }: World): void {
  const { practice, wrongBook } = exams;

  function describeList(
    learner: Learner,
    query: PageQuery & Omit<ExamPaperWrongQuestionQuery, 'page' | 'pageSize'>,
  ): ExamPaperWrongQuestionPage {
    const { paperId, category, sort } = query;
    const found = wrongBook.list(learner, sort).filter(({ group }) => !paperId || group.paper.id === paperId);
    const { items, meta } = cutPage(
      found.filter(({ group }) => !category || group.category === category),
      query,
    );
    return {
      items: items.map(({ group, questionIds, manuallyAdded, wrongCount }) => ({
        paperId: group.paper.id,
        paperGroupId: group.id,
        category: group.category,
        prompt: group.material.title ?? group.questions[0]!.question.prompt,
        paperTitle: group.paper.title,
        includedQuestionCount: questionIds.length,
        manuallyAdded,
        wrongCount,
      })),
      meta,
      categorySummaries: QUESTION_CONTENT_CATEGORIES.flatMap((each) => {
        const questionCount = found.filter(({ group }) => group.category === each).length;
        return questionCount ? { category: each, questionCount } : [];
      }),
    };
  }

  api.get<{ Querystring: PageQuery & Omit<ExamPaperWrongQuestionQuery, 'page' | 'pageSize'> }>(
    '/exam-papers/wrong-questions',
    async (request) => describeList(learners.require(request), request.query),
  );
  api.post<{ Body: WrongGroupFields }>('/exam-papers/wrong-groups', async (request) => {
    const learner = learners.require(request);
    const { paperGroupId = '', idempotencyKey = '' } = request.body;
    const group = exams.findGroup(paperGroupId);
    writes.answerOnce(learner, idempotencyKey, () => wrongBook.add(learner, group));
    return { wrongBook: wrongBook.describeState(learner, group) };
  });
  api.delete<{ Params: { id: string }; Querystring: WrongGroupFields }>(
    '/exam-papers/wrong-groups/:id',
    async (request) => {
      const learner = learners.require(request);
      const group = exams.findGroup(request.params.id);
      const { idempotencyKey = '' } = request.query;
      writes.answerOnce(learner, idempotencyKey, () => wrongBook.remove(learner, group.id));
      return { wrongBook: wrongBook.describeState(learner, group) };
    },
  );
  api.post<{ Body: ExamPaperWrongReviewRequest }>('/exam-papers/wrong-review-sessions', async (request) => {
    const learner = learners.require(request);
    const { category, idempotencyKey, paperGroupId, sort } = request.body;
    return writes.answerOnce(learner, idempotencyKey, () => {
      const groups = wrongBook
        .list(learner, sort)
        .flatMap(({ group }) => (group.category === category ? group : []));
      const first = groups.findIndex(({ id }) => id === paperGroupId);
      if (first < 0) return { sessions: [] };
      // Those before it come at the end.
      const ordered = [...groups.slice(first), ...groups.slice(0, first)];
      return { sessions: [{ session: practice.startReview(learner, category, ordered) }] };
    });
  });
}
