import type { ExamPaperPracticeGroupView, ExamPaperSubmission } from '../examPaperRecords';
import { describePracticePage, takeSubmissionResult } from './practicePage';

type Situation = {
  /** The group's place among the three of its session, and where the session stands, perhaps past its end. */
  place?: number;
  sessionPlace?: number;
  grading?: 'processing' | 'completed';
  isSingleChoice?: true;
};

function buildView({
  place = 1,
  sessionPlace = 1,
  grading,
  isSingleChoice,
}: Situation): ExamPaperPracticeGroupView {
  const groupIds = ['g0', 'g1', 'g2'];
  return {
    session: {
      id: 's',
      status: sessionPlace < 3 ? 'active' : 'completed',
      mode: 'normal',
      currentGroupId: groupIds[sessionPlace] ?? 'g2',
      completedGroupCount: sessionPlace,
    },
    group: {
      id: groupIds[place]!,
      material: { media: [] },
      questions: [
        isSingleChoice
          ? { id: 'q', questionType: 'choice', prompt: '', options: [{ id: 'a', optionKey: 'A', text: '' }] }
          : { id: 'q', questionType: 'writing', prompt: '' },
      ],
      wrongBook: { included: false, manuallyAdded: false, includedQuestionCount: 0 },
    },
    groupIndex: place,
    totalGroupCount: 3,
    navigation: groupIds.map((paperGroupId, groupIndex) => ({
      paperQuestionId: `${paperGroupId}-q`,
      paperGroupId,
      groupIndex,
      questionIndex: 0,
      number: groupIndex + 1,
      available: groupIndex <= sessionPlace,
      status: 'unanswered',
    })),
    latestSubmission: grading && buildSubmission(grading),
    wrongQuestions: [],
  };
}

const buildSubmission = (gradingStatus: string): ExamPaperSubmission => ({
  id: 'sent',
  gradingStatus,
  attempts: [],
});

function summarize(...given: Parameters<typeof describePracticePage>) {
  const { stage, isLocked, submitButton, next, previous, canJump } = describePracticePage(...given);
  const doors = [
    previous && `back to ${previous.paperGroupId}`,
    next && (next.kind === 'open' ? `on to ${next.item.paperGroupId}` : next.kind),
    canJump && 'map',
  ];
  const answers = isLocked ? 'answers stay' : 'answers change';
  return [stage, answers, `submit ${submitButton ?? 'missing'}`, ...doors.filter(Boolean)].join(', ');
}

test.each<Situation & { why: string; doing?: Parameters<typeof describePracticePage>[1]; page: string }>([
  {
    why: 'a group that has arrived is answered or skipped',
    page: 'answering, answers change, submit ready, back to g0, skip, map',
  },
  {
    why: 'a single choice submits itself',
    isSingleChoice: true,
    page: 'answering, answers change, submit missing, back to g0, skip, map',
  },
  {
    why: 'until the reply has come, what was sent neither changes nor is left',
    doing: { write: 'submission' },
    page: 'submitting, answers stay, submit busy',
  },
  {
    why: 'until it has left, a group is neither answered nor skipped again',
    doing: { write: 'skip' },
    page: 'skipping, answers stay, submit disabled',
  },
  {
    why: 'the learner goes on writing while the group goes into the wrong-question book',
    doing: { write: 'wrongBookMark' },
    page: 'answering, answers change, submit disabled, map',
  },
  {
    why: 'a group that is being graded leads back, not on',
    grading: 'processing',
    page: 'grading, answers stay, submit missing, back to g0, map',
  },
  {
    why: 'a graded group leads to where the session stands',
    grading: 'completed',
    page: 'graded, answers stay, submit missing, back to g0, goOn, map',
  },
  {
    why: 'a group that the session has left leads on by the map',
    sessionPlace: 2,
    grading: 'completed',
    page: 'graded, answers stay, submit missing, back to g0, on to g2, map',
  },
  {
    why: 'a skipped group can still be answered',
    place: 0,
    sessionPlace: 2,
    page: 'answering, answers change, submit ready, on to g1, map',
  },
  {
    why: 'nothing follows the last group, which can only be answered',
    place: 2,
    sessionPlace: 2,
    page: 'answering, answers change, submit ready, back to g1, map',
  },
  {
    why: 'another session follows the last group',
    place: 2,
    sessionPlace: 3,
    grading: 'completed',
    doing: { hasNextSession: true },
    page: 'graded, answers stay, submit missing, back to g1, leave, map',
  },
])('$why', ({ doing, page, ...situation }) => {
  expect(summarize(buildView(situation), doing)).toBe(page);
});

test.each([
  { grading: 'processing', status: 'active', page: /^grading/ },
  { grading: 'completed', status: 'active', page: /^graded.*goOn/ },
  // The groups behind it were answered before.
  { grading: 'completed', status: 'completed', page: /^graded.*leave/ },
])('a reply of "$grading" in a session that is $status', ({ grading, status, page }) => {
  const view = buildView({});
  const answered = takeSubmissionResult(view, {
    submission: buildSubmission(grading),
    session: { ...view.session, currentGroupId: 'g2', completedGroupCount: 2, status },
    navigation: view.navigation,
    wrongQuestions: [],
  });
  expect(summarize(answered)).toMatch(page);
});
