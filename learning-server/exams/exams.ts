import type { FastifyInstance } from 'fastify';
import {
  EXAM_PAPER_ERROR_CODES,
  EXAM_PAPER_SYSTEM_TAGS,
  LEARNER_EXAM_PAPER_SELECTION_LIMIT,
  MAX_EXAM_PAPER_LESSON_SIZE,
  QUESTION_CONTENT_CATEGORY_LABELS,
} from '../../src/contracts';
import type {
  ActiveExamPaper,
  ExamPaperOverview,
  ExamPaperProgress,
  ExamPaperSummary,
  ExamPaperTag,
} from '../../src/exam/examPaperRecords';
import { ApiError } from '../apiError';
import { cutPage, type PageQuery } from '../cutPage';
import { SAMPLE_SIGN_IN_CODE, type Learner } from '../learners';
import { createSavedItems } from '../savedItems';
import type { World } from '../world';
import type { Sent } from '../sent';
import { answerChoices } from './answerChoices';
import {
  canCustomizeLessons,
  composePaper,
  countQuestions,
  listGroups,
  readPapers,
  type Paper,
  type PaperGroup,
} from './papers';
import { parseUnits, POOLS, type PoolName } from './pools';
import { createPractice, registerPractice } from './practice';
import { createWrongBook, registerWrongBook } from './wrongBook';

declare module '../world' {
  interface World {
    exams: Exams;
  }
}

/** What the sample learner has in the bank, and how many groups of each category are answered. */
const SAMPLE_BANK = [
  { title: '周末快练：四样各来一点', answered: [4, 0, 2] },
  { title: '语法千题大通关', answered: [47] },
];
const SAMPLE_MISTAKE_EVERY = 6;

type Exams = ReturnType<typeof createExams>;

/** The papers, the learners' banks, and what each learner has answered. */
export function createExams() {
  let papers: Paper[] | undefined;
  const listPapers = () => (papers ??= readPapers());
  const wrongBook = createWrongBook();
  const practice = createPractice(wrongBook);

  return {
    selected: createSavedItems(),
    /** How many papers a bank may hold. */
    selectionLimit: LEARNER_EXAM_PAPER_SELECTION_LIMIT,
    /** How many questions a lesson may have. */
    largestLessonSize: MAX_EXAM_PAPER_LESSON_SIZE,
    wrongBook,
    practice,
    listPapers,
    findPaper(id: string): Paper {
      const paper = listPapers().find((each) => each.id === id);
      if (!paper) throw new ApiError(404, '没有找到这份试卷。', EXAM_PAPER_ERROR_CODES.notFound);
      return paper;
    },
    findGroup(id: string): PaperGroup {
      const group = listPapers()
        .flatMap(listGroups)
        .find((each) => each.id === id);
      if (!group) throw new ApiError(404, '没有找到这道大题。', EXAM_PAPER_ERROR_CODES.notFound);
      return group;
    },
    /** As if the learner had practised these groups of choices, with a wrong answer to every n-th question. */
    answer: (learner: Learner, groups: PaperGroup[], mistakeEvery?: number) =>
      answerChoices(practice, learner, groups, mistakeEvery),
    /** Adds a paper with the given texts, each in the format of its pool: `publish('试卷', { cloze: '…' })`. */
    publish(title: string, texts: Partial<Record<PoolName, string>>): Paper {
      const parts = Object.entries(texts).map(([name, text]) => {
        const pool = name as PoolName;
        const label = QUESTION_CONTENT_CATEGORY_LABELS[POOLS[pool].category];
        return { label, pool, units: parseUnits(pool, text) };
      });
      const id = `paper-${listPapers().length + 1}`;
      const paper = composePaper({ id, title, description: '', types: ['mock'], tags: [] }, parts);
      listPapers().push(paper);
      return paper;
    },
  };
}

type BankFields = { paperId?: string; idempotencyKey?: string };

/** The catalogue, and the papers that a learner has chosen from it. */
export function registerExams(api: FastifyInstance, world: World): void {
  const { exams, learners, writes } = world;
  const { practice, selected, wrongBook } = exams;

  const sample = learners.findByCode(SAMPLE_SIGN_IN_CODE);
  if (sample) void prepareSampleLearner(exams, sample);

  function describePaper(learner: Learner, paper: Paper): ExamPaperSummary {
    const { id, title, description } = paper;
    const questionCount = countQuestions(listGroups(paper));
    return { id, title, description, questionCount, selected: selected.has(learner, id) };
  }

  function describeProgress(learner: Learner, paper: Paper): ExamPaperProgress {
    const groups = listGroups(paper);
    const completedQuestionCount = practice.countAnswered(learner, groups);
    const totalQuestionCount = countQuestions(groups);
    const progressPercent = Math.floor((completedQuestionCount / totalQuestionCount) * 100);
    return { completedQuestionCount, totalQuestionCount, progressPercent };
  }

  const countWrong = (learner: Learner, paper: Paper) =>
    wrongBook.list(learner).filter(({ group }) => group.paper === paper).length;

  function describeActive(learner: Learner, paper: Paper): Sent<ActiveExamPaper> {
    return {
      paper: describePaper(learner, paper),
      progress: describeProgress(learner, paper),
      unresolvedWrongCount: countWrong(learner, paper),
      activeSessionId: practice.findActiveSession(learner, { paper })?.id ?? null,
    };
  }

  function describeOverview(learner: Learner, paper: Paper): ExamPaperOverview {
    return {
      paper: describePaper(learner, paper),
      // Single questions of a kind are one part of an exam; every text is one by itself.
      groupCount: paper.categories.reduce(
        (count, { category, groups }) => count + (category === 'grammar' ? 1 : groups.length),
        0,
      ),
      canCustomizeGroupSize: canCustomizeLessons(paper),
      progress: describeProgress(learner, paper),
      unresolvedWrongCount: countWrong(learner, paper),
      practiceCategorySummaries: paper.categories.map(({ key, label, category, groups }) => ({
        key,
        label,
        category,
        questionCount: countQuestions(groups),
        groupCount: groups.length,
      })),
    };
  }

  api.get<{ Querystring: PageQuery & { keyword?: string; catalogType?: string; tagId?: string } }>(
    '/exam-papers',
    async (request) => {
      const learner = learners.require(request);
      const { keyword = '', catalogType, tagId } = request.query;
      const words = keyword.toLowerCase().split(/\s+/);
      const found = exams
        .listPapers()
        .filter(({ title }) => words.every((word) => title.toLowerCase().includes(word)))
        .filter(({ types }) => !catalogType || types.some((type) => type === catalogType))
        .filter((paper) => !tagId || listTags(paper).some(({ id }) => id === tagId));
      const { items, meta } = cutPage(found, request.query);
      const { selectionLimit } = exams;
      const canAddMore = selected.list(learner).length < selectionLimit;
      return { items: items.map((paper) => describePaper(learner, paper)), meta, canAddMore, selectionLimit };
    },
  );
  api.get('/exam-papers/tags', async (request) => {
    learners.require(request);
    const tags = exams.listPapers().flatMap(listTags);
    const items = [...new Map(tags.map((tag) => [tag.id, tag])).values()];
    return { items: items.sort((a, b) => Number(!a.systemKey) - Number(!b.systemKey)) };
  });
  api.get<{ Params: { id: string } }>('/exam-papers/:id/overview', async (request) =>
    describeOverview(learners.require(request), exams.findPaper(request.params.id)),
  );

  api.get('/exam-papers/active', async (request) => {
    const learner = learners.require(request);
    const papers = selected.list(learner).map(({ key }) => exams.findPaper(key));
    return { items: papers.map((paper) => describeActive(learner, paper)) };
  });
  api.post<{ Body: BankFields }>('/exam-papers/active', async (request) => {
    const learner = learners.require(request);
    const { paperId = '', idempotencyKey = '' } = request.body;
    const { id } = exams.findPaper(paperId);
    return writes.answerOnce(learner, idempotencyKey, () => {
      const limit = exams.selectionLimit;
      if (!selected.has(learner, id) && selected.list(learner).length >= limit) {
        const message = `当前最多可同时学习 ${limit} 张试卷，请先移除一张再添加。`;
        throw new ApiError(409, message, EXAM_PAPER_ERROR_CODES.selectionLimit);
      }
      selected.save(learner, id);
      return { selected: true };
    });
  });
  api.delete<{ Params: { id: string }; Querystring: BankFields }>(
    '/exam-papers/active/:id',
    async (request, reply) => {
      const learner = learners.require(request);
      const { idempotencyKey = '' } = request.query;
      writes.answerOnce(learner, idempotencyKey, () => selected.remove(learner, request.params.id));
      return reply.code(204).send();
    },
  );

  registerPractice(api, world);
  registerWrongBook(api, world);
}

function listTags({ types, tags }: Paper): Sent<ExamPaperTag>[] {
  const systemTags = EXAM_PAPER_SYSTEM_TAGS.filter(({ systemKey }) => types.includes(systemKey));
  return [
    ...systemTags.map(({ systemKey, name }) => ({ id: `system-${systemKey}`, name, systemKey })),
    ...tags.map((name) => ({ id: name, name, systemKey: null })),
  ];
}

async function prepareSampleLearner(exams: Exams, sample: Learner): Promise<void> {
  for (const { title, answered } of SAMPLE_BANK) {
    const paper = exams.listPapers().find((each) => each.title === title);
    if (!paper) continue;
    exams.selected.save(sample, paper.id);
    for (const [place, { groups }] of paper.categories.entries()) {
      await exams.answer(sample, groups.slice(0, answered[place] ?? 0), SAMPLE_MISTAKE_EVERY);
    }
  }
}
