import type { ExamPaperAttempt, ExamPaperPracticeGroupView, ExamPaperQuestion } from '../examPaperRecords';
import { attemptOutcome, groupOutcome, rewriteGradingWords } from './attemptOutcome';
import {
  type AnswerDrafts,
  answerStateFromAttempts,
  buildAnswers,
  mergeSentAnswers,
  prepareSubmission,
} from './practiceAnswers';
import { describeWordCount } from './wordCount';

const GAPS: ExamPaperQuestion = {
  id: 'gaps',
  questionType: 'fill_blank',
  prompt: '',
  options: [],
  blanks: [
    { id: 'b1', key: '1', ordinal: 1 },
    { id: 'b2', key: '2', ordinal: 2 },
  ],
};
const CHOICE: ExamPaperQuestion = {
  id: 'choice',
  questionType: 'choice',
  prompt: '',
  options: [{ id: 'a', optionKey: 'A', text: '' }],
};
const ESSAY: ExamPaperQuestion = { id: 'essay', questionType: 'writing', prompt: '' };

test('what is sent comes back as it was typed; half a sentence with gaps, and blanks, are not sent', () => {
  const drafts: AnswerDrafts = {
    choice: { selectedOptionId: 'a' },
    gaps: { blanks: { b1: ' я ', b2: 'ты' } },
    essay: { text: 'Да. ' },
  };
  const answers = buildAnswers([CHOICE, GAPS, ESSAY], drafts);
  const attempts = answers.map((answer) => ({ paperQuestionId: answer.paperQuestionId, answer }));
  expect(answerStateFromAttempts(attempts as ExamPaperAttempt[])).toEqual(drafts);

  const empty = { gaps: { blanks: { b1: 'я', b2: ' ' } }, essay: { text: ' \n' } };
  expect(buildAnswers([CHOICE, GAPS, ESSAY], empty)).toEqual([]);
});

const DRAFTS: AnswerDrafts = { choice: { selectedOptionId: 'a' }, essay: { text: 'Да.' } };

test('what was entered stays on the page after submitting, and what was sent goes over it', () => {
  const attempts = [
    { paperQuestionId: 'gaps', gradingStatus: 'unanswered' },
    { paperQuestionId: 'essay', gradingStatus: 'completed', answer: null },
    { paperQuestionId: 'choice', answer: { answerType: 'option', selectedOptionId: 'b' } },
  ] as ExamPaperAttempt[];
  const halfFilled = { blanks: { b1: 'я' } };
  expect(mergeSentAnswers({ ...DRAFTS, gaps: halfFilled }, attempts)).toEqual({
    gaps: halfFilled,
    essay: DRAFTS.essay,
    choice: { selectedOptionId: 'b' },
  });
});

test.each([
  { why: 'practice sends all', mode: 'normal', sent: ['choice', 'essay'] },
  { why: 'practice sends what there is', mode: 'normal', drafts: { essay: DRAFTS.essay }, sent: ['essay'] },
  { why: 'nothing is answered', mode: 'normal', drafts: {}, sent: '请至少完成一道题后再提交。' },
  { why: 'a review sends what was wrong', mode: 'wrong_review', sent: ['essay'] },
  {
    why: 'a review of what has been solved elsewhere sends all',
    mode: 'wrong_review',
    wrongIds: [],
    sent: ['choice', 'essay'],
  },
  {
    why: 'a group added by hand is reviewed whole',
    mode: 'wrong_review',
    manuallyAdded: true,
    sent: ['choice', 'essay'],
  },
  { why: 'a text is reviewed whole', mode: 'wrong_review', category: 'cloze', sent: ['choice', 'essay'] },
  {
    why: 'a text is reviewed only when it is complete',
    mode: 'wrong_review',
    category: 'cloze',
    drafts: { essay: DRAFTS.essay },
    sent: '请完成整篇大题后再提交。',
  },
])('$why', ({ mode, category, manuallyAdded = false, wrongIds = ['essay'], drafts = DRAFTS, sent }) => {
  const view = {
    session: { mode },
    group: { questions: [CHOICE, ESSAY], wrongBook: { manuallyAdded } },
    wrongQuestions: wrongIds.map((paperQuestionId) => ({ paperQuestionId })),
  } as ExamPaperPracticeGroupView;
  const prepared = prepareSubmission(view, category, drafts);
  const ids = 'answers' in prepared && prepared.answers.map(({ paperQuestionId }) => paperQuestionId);
  expect(ids || ('refusal' in prepared && prepared.refusal)).toEqual(sent);
});

test.each([
  { gradingStatus: 'processing', correctness: null, outcome: 'pending' },
  { gradingStatus: 'failed', correctness: null, outcome: 'failed' },
  { gradingStatus: 'completed', correctness: 'incorrect', outcome: 'incorrect' },
  { gradingStatus: 'completed', correctness: null, outcome: 'ungraded' },
  { gradingStatus: 'unanswered', correctness: null, outcome: 'unanswered' },
  { gradingStatus: 'completed', correctness: 'correct', outcome: 'correct' },
])('an attempt that is $gradingStatus and $correctness counts as $outcome', ({ outcome, ...attempt }) => {
  const own = { paperQuestionId: '', ...attempt } as ExamPaperAttempt;
  const right = { paperQuestionId: '', gradingStatus: 'completed', correctness: 'correct' } as const;
  expect(attemptOutcome(own)).toBe(outcome);
  expect(groupOutcome([right, own])).toBe(outcome);
});

test.each([
  ['AI 评分超时', '智能评分超时'],
  ['请求 ai评分 超时', '请求智能评分 超时'],
])('"%s" reads "%s"', (message, shown) => {
  expect(rewriteGradingWords(message)).toBe(shown);
});

test.each([
  { text: ' один  два\nтри ', shown: '3 字' },
  { text: '', minWordCount: 80, shown: '0 字 · 建议 80–不限' },
  { text: '', minWordCount: 0, maxWordCount: 0, shown: '0 字' },
])('$shown', ({ text, shown, ...bounds }) => {
  expect(describeWordCount(text, bounds)).toBe(shown);
});
