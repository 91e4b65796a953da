import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { PropsWithChildren } from 'react';

import { queryClient } from '@/session/queryClient';
import type { ExamPaperAnswer, ExamPaperPracticeGroupView, ExamPaperQuestion } from '../examPaperRecords';
import { getKeptAnswersKey } from '../keptAnswers';
import { useAnswerDrafts } from './useAnswerDrafts';

const Application = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

const choose = (paperQuestionId: string, selectedOptionId: string) =>
  ({ paperQuestionId, answerType: 'option', selectedOptionId }) as const;

/** A group of choices, and the way to open its page. */
function prepareGroup(ids: string[], askedIds = ids) {
  const questions = ids.map(
    (id) => ({ id, questionType: 'choice', options: [{ id: 'a' }, { id: 'b' }] }) as ExamPaperQuestion,
  );
  const view = {
    session: { id: 's', mode: 'wrong_review' },
    group: { id: 'g', questions },
    navigation: [],
  } as unknown as ExamPaperPracticeGroupView;
  const asked = questions.filter(({ id }) => askedIds.includes(id));
  const open = () =>
    renderHook(
      (known: ExamPaperPracticeGroupView) =>
        useAnswerDrafts({ userId: 'anna', accessToken: 'token' }, known, asked),
      {
        wrapper: Application,
        initialProps: view,
      },
    );
  /** The group once the server has this answer. */
  const answered = (answer: ExamPaperAnswer) =>
    ({
      ...view,
      latestSubmission: { id: 'sent', attempts: [{ paperQuestionId: answer.paperQuestionId, answer }] },
    }) as ExamPaperPracticeGroupView;
  return { open, answered };
}

test('what a review no longer asks doesn’t hide the result of what it asks', () => {
  const drafts = { '1': { selectedOptionId: 'a' } };
  queryClient.setQueryData(getKeptAnswersKey('anna', 'wrong_review', 'g'), { drafts });
  const { open, answered } = prepareGroup(['1', '2'], ['2']);
  const { result, rerender } = open();
  act(() => result.current.setDrafts((present) => ({ ...present, '2': { selectedOptionId: 'b' } })));
  rerender(answered(choose('2', 'b')));
  expect(result.current.view.latestSubmission).toBeDefined();
  expect(result.current.shownVersion).toBeUndefined();
});

test('a text counts as submitted though the server tells it without its last line break', () => {
  const { open, answered } = prepareGroup(['1', '2']);
  const { result, rerender } = open();
  const answer = { paperQuestionId: '1', answerType: 'text' } as const;
  act(() => result.current.setDrafts(() => ({ '1': { text: 'Я живу.\n' } })));
  act(() => result.current.noteSubmission([{ ...answer, text: 'Я живу.\n' }]));
  rerender(answered({ ...answer, text: 'Я живу.' }));
  expect(result.current.shownVersion).toBeUndefined();
});

test('of a single choice that another device has made first, no other version is offered', () => {
  const { open, answered } = prepareGroup(['1']);
  const { result, rerender } = open();
  act(() => result.current.setDrafts(() => ({ '1': { selectedOptionId: 'a' } })));
  act(() => result.current.noteRefusal());
  rerender(answered(choose('1', 'b')));
  expect(result.current.shownVersion).toBeUndefined();
});

test('who comes back to the submitted words while deleting is still writing', () => {
  const { open, answered } = prepareGroup(['1', '2']);
  const { result, rerender } = open();
  const change = (selectedOptionId: string) =>
    act(() => result.current.setDrafts(() => ({ '1': { selectedOptionId } })));
  change('b');
  rerender(answered(choose('1', 'a')));
  change('a');
  expect(result.current.shownVersion).toBe('unsent');
});

test('who has deleted what was left, and returns to the submitted answer, isn’t told that something is left', () => {
  const { open, answered } = prepareGroup(['1', '2']);
  const { result, rerender } = open();
  act(() => result.current.setDrafts(() => ({ '1': { text: 'Я' } })));
  rerender(answered(choose('1', 'a')));
  act(() => result.current.setDrafts(() => ({ '1': { text: '' } })));
  expect(result.current.shownVersion).toBe('unsent');
  act(() => result.current.switchVersion());
  expect(result.current.shownVersion).toBeUndefined();
});
