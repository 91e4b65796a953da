import type {
  ExamPaperNavigationItem,
  ExamPaperPracticeGroupView,
  ExamPaperSubmissionResult,
} from '../examPaperRecords';
import { isBeingGraded } from './isBeingGraded';
import { getQuestionKind } from './questionKinds';

/**
 * The states of a group's page. Nothing is remembered from one to the next: each follows from what the server said of
 * the group last, and from what is on its way there. So a reload, a lost answer and a pause all lead to the same page.
 *
 * answering → submitting → grading → graded → the next group
 *          → skipping → the next group
 */
type PracticeStage = 'answering' | 'submitting' | 'skipping' | 'grading' | 'graded';

/** What the learner has set going, until the server has answered. */
export type PracticeWrite = 'submission' | 'skip' | 'wrongBookMark' | 'errorReport';

/** Where "下一题" leads. */
type PracticeStep =
  | { kind: 'skip' }
  /** To the group at which the session stands by now. */
  | { kind: 'goOn' }
  | { kind: 'open'; item: ExamPaperNavigationItem }
  /** The session is over. */
  | { kind: 'leave' };

export type PracticePage = {
  stage: PracticeStage;
  /** Answers stay as they were sent. */
  isLocked: boolean;
  /** None: there is nothing to submit, or a choice submits itself. */
  submitButton?: 'ready' | 'busy' | 'disabled';
  /** None: the button is disabled. */
  next?: PracticeStep;
  previous?: ExamPaperNavigationItem;
  /** The map of all questions leads to other groups. */
  canJump: boolean;
};

export function describePracticePage(
  view: ExamPaperPracticeGroupView,
  { write, hasNextSession = false }: { write?: PracticeWrite; hasNextSession?: boolean } = {},
): PracticePage {
  const { groupIndex, latestSubmission, navigation } = view;
  const stage = getStage(view, write);
  const previous = findGroupStart(navigation, groupIndex - 1);
  return {
    stage,
    isLocked: stage !== 'answering',
    submitButton: latestSubmission || isAutoSubmitGroup(view) ? undefined : getSubmitButton(write),
    next: write || stage === 'grading' ? undefined : findNextStep(view, hasNextSession),
    previous: !write && previous?.available ? previous : undefined,
    canJump: write === undefined || write === 'wrongBookMark',
  };
}

function getStage(view: ExamPaperPracticeGroupView, write?: PracticeWrite): PracticeStage {
  if (write === 'submission') return 'submitting';
  if (write === 'skip') return 'skipping';
  if (!view.latestSubmission) return 'answering';
  return isBeingGraded(view) ? 'grading' : 'graded';
}

/** A single choice is submitted by choosing. */
export function isAutoSubmitGroup({ group: { questions } }: ExamPaperPracticeGroupView): boolean {
  const [question, ...others] = questions;
  if (!question?.options?.length || others.length > 0) return false;
  return getQuestionKind(question.questionType).hasOptions === true;
}

function getSubmitButton(write?: PracticeWrite): PracticePage['submitButton'] {
  if (write === 'submission') return 'busy';
  return write ? 'disabled' : 'ready';
}

function findNextStep(
  { session, group, groupIndex, totalGroupCount, navigation, latestSubmission }: ExamPaperPracticeGroupView,
  hasNextSession: boolean,
): PracticeStep | undefined {
  if (groupIndex >= totalGroupCount - 1 && !hasNextSession) return undefined;
  const isOver = session.status === 'completed';
  const isRevisited = group.id !== session.currentGroupId || groupIndex < session.completedGroupCount;
  if (isRevisited) {
    const item = findGroupStart(navigation, groupIndex + 1);
    if (!item) return isOver ? { kind: 'leave' } : undefined;
    return item.available ? { kind: 'open', item } : undefined;
  }
  if (!latestSubmission) return { kind: 'skip' };
  return { kind: isOver ? 'leave' : 'goOn' };
}

function findGroupStart(navigation: ExamPaperNavigationItem[], wantedIndex: number) {
  return navigation.find(
    ({ groupIndex, questionIndex }) => groupIndex === wantedIndex && questionIndex === 0,
  );
}

/**
 * The group as the answer to its submission leaves it. The session keeps its place until the learner goes on, so that
 * this is still the group that stands at it.
 */
export function takeSubmissionResult(
  view: ExamPaperPracticeGroupView,
  { submission, session, navigation, wrongQuestions }: ExamPaperSubmissionResult,
): ExamPaperPracticeGroupView {
  const { group } = view;
  // Wrong answers go into the book by themselves, and leave it once they are right.
  const wrongBook = group.wrongBook.manuallyAdded
    ? group.wrongBook
    : {
        included: wrongQuestions.length > 0,
        manuallyAdded: false,
        includedQuestionCount: wrongQuestions.length,
      };
  return {
    ...view,
    session: { ...view.session, status: session.status },
    group: { ...group, wrongBook },
    latestSubmission: submission,
    navigation,
    wrongQuestions,
  };
}

/** As the session's map names it. */
export function findPaperGroupId({ group, navigation }: ExamPaperPracticeGroupView): string {
  const item = navigation.find(({ paperQuestionId }) =>
    group.questions.some(({ id }) => id === paperQuestionId),
  );
  return item?.paperGroupId ?? group.id;
}
