import { randomUUID } from 'node:crypto';
import { setTimeout as wait } from 'node:timers/promises';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import {
  DEFAULT_EXAM_PAPER_LESSON_SIZE,
  DIRECT_EXAM_PAPER_PRACTICE_UNIT_LIMIT,
  EXAM_PAPER_ERROR_CODES,
  isSubjectiveQuestionType,
  MIN_EXAM_PAPER_LESSON_SIZE,
  type QuestionContentCategory,
} from '../../src/contracts';
import type {
  ExamPaperAnswer,
  ExamPaperAttempt,
  ExamPaperNavigationItem,
  ExamPaperPracticeGroupView,
  ExamPaperPracticeLessonsPage,
  ExamPaperPracticeModule,
  ExamPaperPracticeResetRequest,
  ExamPaperPracticeSession,
  ExamPaperPracticeSessionRequest,
  ExamPaperSubmission,
  ExamPaperSubmissionResult,
} from '../../src/exam/examPaperRecords';
import { ApiError } from '../apiError';
import { cutPage, type PageQuery } from '../cutPage';
import { findResumePlace } from '../findResumePlace';
import { getOrCreate } from '../getOrCreate';
import type { Learner } from '../learners';
import { sendPart } from '../sendPart';
import { speak } from '../speech/speak';
import type { World } from '../world';
import type { Sent } from '../sent';
import { gradeAnswer } from './grading';
import { canCustomizeLessons, countQuestions, type Paper, type PaperGroup } from './papers';
import type { WrongBook } from './wrongBook';

/** What a learner sent for a group, and what came of it. */
type Submission = {
  id: string;
  attempts: Sent<ExamPaperAttempt>[];
  /** Texts take a while, whether or not somebody waits for them. */
  isBeingGraded: boolean;
};

type Mode = Sent<ExamPaperPracticeSession>['mode'];

type Session = {
  id: string;
  learner: Learner;
  mode: Mode;
  category: QuestionContentCategory;
  label: string | null;
  groups: PaperGroup[];
  /** Where the learner stands; behind the last group, the session is completed. */
  place: number;
  submissions: Map<string, Submission>;
};

export type Practice = ReturnType<typeof createPractice>;

/** The sessions, and the latest answers to every group: those of lessons and those of reviews lie apart. */
export function createPractice(wrongBook: WrongBook) {
  const sessions = new Map<string, Session>();
  const submissionsByOwner = new Map<string, Map<string, Submission>>();
  const latest = (learner: Learner, mode: Mode) =>
    getOrCreate(submissionsByOwner, `${learner.id} ${mode}`, () => new Map<string, Submission>());

  /** Groups that were answered earlier keep their answers, and the session begins behind them. */
  function start(fields: Omit<Session, 'id' | 'place' | 'submissions'>, begunAnew: PaperGroup[]): Session {
    const earlier = latest(fields.learner, fields.mode);
    const submissions = fields.groups.flatMap((group): [string, Submission][] => {
      const submission = earlier.get(group.id);
      return submission && !begunAnew.includes(group) ? [[group.id, submission]] : [];
    });
    const session = { ...fields, id: randomUUID(), place: 0, submissions: new Map(submissions) };
    passAnswered(session);
    sessions.set(session.id, session);
    return session;
  }

  /** Once the grading has ended, the wrong answers are known. */
  function settle({ learner, mode }: Session, group: PaperGroup, { attempts }: Submission) {
    // What was answered anew is reviewed anew.
    if (mode === 'normal') latest(learner, 'wrong_review').delete(group.id);
    wrongBook.takeAttempts(learner, group, attempts, mode === 'wrong_review');
  }

  return {
    /** How long the grading of texts takes. */
    gradingMs: 3_000,
    find(learner: Learner, id: string): Session {
      const session = sessions.get(id);
      if (session?.learner.id === learner.id) return session;
      throw new ApiError(404, '这次练习已经不存在，请返回重新开始。', EXAM_PAPER_ERROR_CODES.sessionNotFound);
    },
    /** The newest session that isn't completed, of a paper or of the very groups of a lesson. */
    findActiveSession(learner: Learner, { paper, groups }: { paper?: Paper; groups?: PaperGroup[] }) {
      const lesson = groups?.map(({ id }) => id).join();
      return [...sessions.values()].findLast(
        (session) =>
          session.learner.id === learner.id &&
          session.mode === 'normal' &&
          (session.place < session.groups.length ||
            [...session.submissions.values()].some(({ isBeingGraded }) => isBeingGraded)) &&
          (lesson === undefined || session.groups.map(({ id }) => id).join() === lesson) &&
          (!paper || session.groups[0]?.paper === paper),
      );
    },
    isAnswered: (learner: Learner, group: PaperGroup) => latest(learner, 'normal').has(group.id),
    /** Which of the groups was answered last. */
    findLatest(learner: Learner, groups: PaperGroup[]): PaperGroup | undefined {
      const answered = [...latest(learner, 'normal').keys()];
      const latestId = answered.findLast((id) => groups.some((group) => group.id === id));
      return groups.find(({ id }) => id === latestId);
    },
    countAnswered: (learner: Learner, groups: PaperGroup[]) =>
      countQuestions(groups.filter(({ id }) => latest(learner, 'normal').has(id))),
    /** A lesson that is already completed begins anew. */
    startLesson(learner: Learner, { category, label, groups }: PracticeModule): Session {
      const isCompleted = groups.every(({ id }) => latest(learner, 'normal').has(id));
      const fields = { learner, mode: 'normal', category, label, groups } as const;
      return start(fields, isCompleted ? groups : []);
    },
    /** The group that the learner has chosen begins anew; the others keep the answers of earlier reviews. */
    startReview(learner: Learner, category: QuestionContentCategory, groups: PaperGroup[]) {
      const fields = { learner, mode: 'wrong_review', category, label: null, groups } as const;
      return describeSession(start(fields, groups.slice(0, 1)));
    },
    submit(session: Session, group: PaperGroup, attempts: Sent<ExamPaperAttempt>[]): Submission {
      const isBeingGraded = attempts.some((attempt) => isGradedLater(group, attempt));
      const submission = { id: randomUUID(), attempts, isBeingGraded };
      const answered = latest(session.learner, session.mode);
      session.submissions.set(group.id, submission);
      answered.delete(group.id); // So that the latest answer stands last.
      answered.set(group.id, submission);
      const finish = () => {
        submission.isBeingGraded = false;
        // Meanwhile the learner may have begun anew.
        if (answered.get(group.id) === submission) settle(session, group, submission);
      };
      if (isBeingGraded) void wait(this.gradingMs, undefined, { ref: false }).then(finish);
      else finish();
      passAnswered(session);
      return submission;
    },
    /** A group that is submitted, or was left before, moves nothing on. */
    skip(session: Session, groupId: string) {
      if (session.groups[session.place]?.id !== groupId) return;
      session.place += 1;
      passAnswered(session);
    },
    reset(learner: Learner, groups: PaperGroup[], mode: Mode) {
      for (const { id } of groups) latest(learner, mode).delete(id);
      for (const session of sessions.values()) {
        const isOver = session.mode === mode && session.groups.some((group) => groups.includes(group));
        if (session.learner.id === learner.id && isOver) sessions.delete(session.id);
      }
    },
  };
}

function passAnswered(session: Session): void {
  while (session.submissions.has(session.groups[session.place]?.id ?? '')) session.place += 1;
}

function isGradedLater(
  { questions }: PaperGroup,
  { answer, paperQuestionId }: Sent<ExamPaperAttempt>,
): boolean {
  const question = questions.find((each) => each.question.id === paperQuestionId)?.question;
  return Boolean(answer && question && isSubjectiveQuestionType(question.questionType));
}

function describeSession(session: Session): Sent<ExamPaperPracticeSession> {
  const { id, mode, category, label, groups, place } = session;
  return {
    id,
    status: place < groups.length ? 'active' : 'completed',
    mode,
    category,
    practiceCategoryLabel: label,
    currentGroupId: groups[Math.min(place, groups.length - 1)]!.id,
    completedGroupCount: place,
  };
}

function describeSubmission(group: PaperGroup, submission: Submission): Sent<ExamPaperSubmission> {
  const { id, attempts, isBeingGraded } = submission;
  if (!isBeingGraded) return { id, gradingStatus: 'completed', attempts };
  return {
    id,
    gradingStatus: 'processing',
    attempts: attempts.map((attempt): Sent<ExamPaperAttempt> => {
      const { paperQuestionId, answer } = attempt;
      return isGradedLater(group, attempt)
        ? { paperQuestionId, answer, gradingStatus: 'processing', correctness: null }
        : attempt;
    }),
  };
}

function describeNavigation({ groups, place, submissions }: Session): ExamPaperNavigationItem[] {
  let number = 0;
  return groups.flatMap((group, groupIndex) => {
    const submission = submissions.get(group.id);
    const attempts = submission && describeSubmission(group, submission).attempts;
    return group.questions.map(({ question }, questionIndex) => ({
      paperQuestionId: question.id,
      paperGroupId: group.id,
      groupIndex,
      questionIndex,
      number: (number += 1),
      available: groupIndex <= place || Boolean(submission),
      status: describeStatus(attempts?.find(({ paperQuestionId }) => paperQuestionId === question.id)),
    }));
  });
}

function describeStatus(attempt: Sent<ExamPaperAttempt> | undefined): string {
  if (attempt?.gradingStatus === 'processing') return 'pending';
  if (attempt?.gradingStatus !== 'completed') return 'unanswered';
  return attempt.correctness ?? 'ungraded';
}

/** What a learner practises: one category of a paper, or a part of it. */
type PracticeModule = Pick<Session, 'category' | 'label' | 'groups'>;

function findModule(
  { categories }: Paper,
  { category, practiceCategoryKey }: ExamPaperPracticeModule,
): PracticeModule {
  const parts = categories.filter((part) =>
    practiceCategoryKey ? part.key === practiceCategoryKey : part.category === category,
  );
  return { category, label: parts[0]?.label ?? null, groups: parts.flatMap(({ groups }) => groups) };
}

/** Single questions make lessons of the learner's size. Texts stay together if they are few, else each is a lesson. */
function cutLessons({ category, groups }: PracticeModule, size: number): PaperGroup[][] {
  const isFew = groups.length <= DIRECT_EXAM_PAPER_PRACTICE_UNIT_LIMIT;
  const step = category === 'grammar' ? size : isFew ? groups.length || 1 : 1;
  return Array.from({ length: Math.ceil(groups.length / step) }, (_, place) =>
    groups.slice(place * step, (place + 1) * step),
  );
}

type SubmissionRequest = {
  sessionId: string;
  paperGroupId: string;
  clientSubmissionId: string;
  answers: ExamPaperAnswer[];
};

/** Lessons, the sessions in which learners go through them, and their answers. */
export function registerPractice(api: FastifyInstance, { exams, learners, writes }: World): void {
  const { practice, wrongBook } = exams;

  function readLessonSize(paper: Paper, size: unknown): number {
    if (!canCustomizeLessons(paper)) return DEFAULT_EXAM_PAPER_LESSON_SIZE;
    const wanted = Math.floor(Number(size)) || DEFAULT_EXAM_PAPER_LESSON_SIZE;
    return Math.min(Math.max(wanted, MIN_EXAM_PAPER_LESSON_SIZE), exams.largestLessonSize);
  }

  function describeLessons(
    learner: Learner,
    paper: Paper,
    query: ExamPaperPracticeModule & PageQuery & { perLessonCount?: string },
  ): Sent<ExamPaperPracticeLessonsPage> {
    const perLessonCount = readLessonSize(paper, query.perLessonCount);
    const practised = findModule(paper, query);
    const cut = cutLessons(practised, perLessonCount);
    let firstNumber = 1;
    const lessons = cut.map((groups, lessonIndex) => {
      const questionCount = countQuestions(groups);
      const completedQuestionCount = practice.countAnswered(learner, groups);
      const lastNumber = firstNumber + groups.length - 1;
      const numbers = lastNumber > firstNumber ? `${firstNumber}–${lastNumber}` : firstNumber;
      firstNumber = lastNumber + 1;
      return {
        lessonIndex,
        lessonLabel: (groups.length === 1 && groups[0]?.material.title) || `第 ${numbers} 题`,
        questionCount,
        completedQuestionCount,
        completed: completedQuestionCount === questionCount,
        activeSessionId: practice.findActiveSession(learner, { groups })?.id ?? null,
      };
    });
    const completedQuestionCount = practice.countAnswered(learner, practised.groups);
    const latest = practice.findLatest(learner, practised.groups);
    const latestLesson = cut.findIndex((groups) => latest && groups.includes(latest));
    const resumeLessonIndex = findResumePlace(lessons, latestLesson, ({ completed }) => !completed);
    const { items, meta } = cutPage(lessons, query);
    return {
      paper: { title: paper.title },
      canCustomizeGroupSize: canCustomizeLessons(paper),
      perLessonCount,
      resumeLessonIndex: latest && resumeLessonIndex >= 0 ? resumeLessonIndex : null,
      moduleProgress: { completedQuestionCount, totalQuestionCount: countQuestions(practised.groups) },
      lessons: items,
      meta,
    };
  }

  const listWrongQuestions = (learner: Learner, group: PaperGroup) =>
    (wrongBook.find(learner, group)?.questionIds ?? []).map((paperQuestionId) => ({ paperQuestionId }));

  async function describeGroup(
    request: FastifyRequest,
    session: Session,
    group: PaperGroup,
  ): Promise<Sent<ExamPaperPracticeGroupView>> {
    const { id, material, questions, script } = group;
    const playbackUrl = `${request.protocol}://${request.host}${request.server.prefix}/exam-papers/media/${id}.mp3`;
    const media = script.length
      ? [{ id: `${id}-audio`, playbackUrl, durationMs: (await speak(script)).durationMs }]
      : [];
    const submission = session.submissions.get(id);
    return {
      session: describeSession(session),
      group: {
        id,
        material: { ...material, media },
        questions: questions.map(({ question }) => question),
        wrongBook: wrongBook.describeState(session.learner, group),
      },
      groupIndex: session.groups.indexOf(group),
      totalGroupCount: session.groups.length,
      navigation: describeNavigation(session),
      latestSubmission: submission ? describeSubmission(group, submission) : null,
      wrongQuestions: listWrongQuestions(session.learner, group),
    };
  }

  function findGroup({ groups }: Session, id: string): PaperGroup {
    const group = groups.find((each) => each.id === id);
    if (group) return group;
    throw new ApiError(404, '这次练习里没有这道大题。', EXAM_PAPER_ERROR_CODES.sessionStateInvalid);
  }

  /** A review asks only what was answered wrong, except in a text, which is answered as a whole. */
  function listAsked({ learner, mode }: Session, group: PaperGroup) {
    const found = wrongBook.find(learner, group);
    const isArticle = ['cloze', 'word_formation'].includes(group.category);
    if (mode === 'normal' || isArticle || !found) return group.questions;
    return group.questions.filter(({ question }) => found.questionIds.includes(question.id));
  }

  api.get<{
    Params: { id: string };
    Querystring: ExamPaperPracticeModule & PageQuery & { perLessonCount?: string };
  }>('/exam-papers/:id/lessons', async (request) =>
    describeLessons(learners.require(request), exams.findPaper(request.params.id), request.query),
  );

  api.post<{ Body: ExamPaperPracticeSessionRequest }>('/exam-papers/sessions', async (request) => {
    const learner = learners.require(request);
    const { paperId, lessonIndex, perLessonCount, idempotencyKey, ...practised } = request.body;
    const paper = exams.findPaper(paperId);
    const found = findModule(paper, practised);
    const groups = cutLessons(found, readLessonSize(paper, perLessonCount))[lessonIndex];
    if (!groups) throw new ApiError(400, '这一组已经不存在。', EXAM_PAPER_ERROR_CODES.invalidRange);
    const session = writes.answerOnce(learner, idempotencyKey, () =>
      practice.startLesson(learner, { ...found, groups }),
    );
    return { session: describeSession(session) };
  });
  api.get<{ Params: { id: string } }>('/exam-papers/sessions/:id', async (request) => ({
    session: describeSession(practice.find(learners.require(request), request.params.id)),
  }));
  api.get<{ Params: { id: string }; Querystring: { groupId?: string } }>(
    '/exam-papers/sessions/:id/group',
    async (request) => {
      const session = practice.find(learners.require(request), request.params.id);
      const group = findGroup(session, request.query.groupId ?? describeSession(session).currentGroupId);
      return describeGroup(request, session, group);
    },
  );

  api.post<{ Body: SubmissionRequest }>('/exam-papers/submissions', async (request) => {
    const learner = learners.require(request);
    const { answers, clientSubmissionId, paperGroupId, sessionId } = request.body;
    const session = practice.find(learner, sessionId);
    const group = findGroup(session, paperGroupId);
    const attempts: Sent<ExamPaperAttempt>[] = [];
    for (const question of listAsked(session, group)) {
      const answer = answers.find(({ paperQuestionId }) => paperQuestionId === question.question.id);
      attempts.push(await gradeAnswer(question, answer));
    }
    if (!attempts.some(({ answer }) => answer)) {
      throw new ApiError(400, '答案与题目不符，请刷新后重试。', EXAM_PAPER_ERROR_CODES.answerInvalid);
    }
    return writes.answerOnce(learner, clientSubmissionId, (): Sent<ExamPaperSubmissionResult> => {
      const submission = practice.submit(session, group, attempts);
      return {
        submission: describeSubmission(group, submission),
        session: describeSession(session),
        navigation: describeNavigation(session),
        wrongQuestions: listWrongQuestions(learner, group),
      };
    });
  });
  api.post<{ Params: { id: string }; Body: { paperGroupId: string; clientEventId: string } }>(
    '/exam-papers/sessions/:id/skip',
    async (request) => {
      const learner = learners.require(request);
      const session = practice.find(learner, request.params.id);
      const { clientEventId, paperGroupId } = request.body;
      writes.answerOnce(learner, clientEventId, () => practice.skip(session, paperGroupId));
      return { session: describeSession(session) };
    },
  );
  api.post<{ Body: ExamPaperPracticeResetRequest }>(
    '/exam-papers/practice-resets',
    async (request, reply) => {
      const learner = learners.require(request);
      const reset = request.body;
      const paper = exams.findPaper(reset.paperId);
      const found = findModule(paper, reset);
      const isReview = reset.kind === 'category' && reset.wrongOnly === true;
      const groups =
        reset.kind === 'category'
          ? found.groups
          : (cutLessons(found, readLessonSize(paper, reset.perLessonCount))[reset.lessonIndex] ?? []);
      writes.answerOnce(learner, reset.idempotencyKey, () =>
        practice.reset(learner, groups, isReview ? 'wrong_review' : 'normal'),
      );
      return reply.code(204).send();
    },
  );

  api.get<{ Params: { file: string } }>('/exam-papers/media/:file', async (request, reply) => {
    const { script } = exams.findGroup(request.params.file.replace('.mp3', ''));
    const { mp3 } = await speak(script);
    return sendPart(request, reply.type('audio/mpeg'), mp3);
  });
}
