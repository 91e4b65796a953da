/*
 * Sends the learner's choice to be marked and, if it is wrong, keeps the word for later study. A
 * press goes through submit into one mutation, whose status becomes the page state and whose
 * result holds the right option. Keeping the word is a part of that mutation, so the answer counts
 * as marked after the word is kept, and an error thrown while keeping it leaves the question open
 * to another try.
 */
import { type QueryClient, useMutation, useQueryClient } from '@tanstack/react-query';

import { type Asker, type SignedInLearner, useAsker } from '@/session/asker';
import { isToldElsewhere, readLearnerMessage } from '@/session/requestErrors';
import { useAppToast } from '@/ui/layers/AppToast';
import { createIdempotencyKey } from '@/ui/writes/idempotencyKeys';
import { useSingleFlightGuard } from '@/ui/writes/useSingleFlight';
import { submitVocabChoiceAnswerForSource } from '../../studySources';
import type { VocabChoiceOptionKey, VocabChoiceQuestion } from '../../vocabRecords';
import { changeFavorite, keepInVocabularyBook, refreshKeptWords } from '../keepWord';
import type { LessonAddress } from '../lessonAddress';
import {
  type ChoiceAnswer,
  type ChoicePageState,
  createChoiceIdempotencyKey,
  getWrongBeginnerChoiceFavoriteRequest,
  getWrongChoicePhraseFavoriteKey,
  getWrongChoiceVocabSavePayload,
} from './choiceRules';

/**
 * The asker travels with the answer, so marking, keeping and refreshing all act for the learner
 * who pressed, even if the session changes meanwhile.
 */
type Answer = { optionKey: VocabChoiceOptionKey; idempotencyKey: string; asker: Asker };

const PAGE_STATES = {
  idle: 'INIT',
  pending: 'SUBMITTING',
  success: 'SUBMITTED',
  error: 'SELECTED',
} as const satisfies Record<string, ChoicePageState>;

/**
 * The answer to one question, which the server marks. Use one instance for each question: what comes in after the
 * learner has moved on only counts as answered.
 */
export function useChoiceAnswer(
  address: LessonAddress,
  question: VocabChoiceQuestion,
  visitKey: string,
  onAnswered: (questionId: string) => void,
) {
  const currentAsker = useAsker();
  const { showToast } = useAppToast();
  const queryClient = useQueryClient();
  const submission = useSingleFlightGuard();

  const answering = useMutation({
    meta: { suppressGlobalError: true },
    async mutationFn({ optionKey, idempotencyKey, asker }: Answer) {
      // Thrown inside the mutation, so that a missing token ends like a failed request: onError
      // runs and the guard is left again.
      if (!asker.accessToken) throw new Error('missing-auth');
      const request = { questionId: question.questionId, selectedOptionKey: optionKey, idempotencyKey };
      const result = await submitVocabChoiceAnswerForSource(asker.accessToken, address.source, request);
      await keepWrongWord(queryClient, asker, address, {
        question,
        selectedOptionKey: optionKey,
        correctOptionKey: result.correctOptionKey,
        answerIdempotencyKey: idempotencyKey,
      });
      return result;
    },
    // A callback given to useMutation runs even when the component has gone, so an answer that
    // arrives late is still counted. Those given to mutate below are dropped then, and no message
    // appears over a later question.
    onSuccess(_result, { asker }) {
      onAnswered(question.questionId);
      refreshKeptWords(queryClient, asker.userId);
    },
  });
  const { data: result, variables: answer, isError } = answering;

  function submit(optionKey: VocabChoiceOptionKey) {
    // The result is checked first: a return after tryEnter without a mutation would leave the
    // guard taken. Once there is a result, no further answer is sent.
    if (result || !submission.tryEnter()) return;
    // The server may have taken the answer that seems to have failed.
    const isRepeated = isError && answer?.optionKey === optionKey;
    // If A fails and A is chosen again, the old key goes out again and the two requests can be
    // recognised as one answer. If B is chosen instead, it is a different answer and gets a new
    // key.
    const idempotencyKey = isRepeated
      ? answer.idempotencyKey
      : createChoiceIdempotencyKey(question.collectionItemId, createIdempotencyKey(visitKey));
    answering.mutate(
      { optionKey, idempotencyKey, asker: currentAsker },
      {
        onError(failure) {
          if (isToldElsewhere(failure)) return;
          showToast(readLearnerMessage(failure) || '答案提交失败，请稍后重试。', { tone: 'error' });
        },
        onSettled: submission.leave,
      },
    );
  }

  return {
    submit,
    pageState: PAGE_STATES[answering.status],
    selectedOptionKey: answer?.optionKey,
    correctOptionKey: result?.correctOptionKey,
  };
}

/**
 * Chooses where a wrongly answered word is kept: as a favourite in the beginner village, in the
 * vocabulary book, or as a favourite of its wordbook. After a right answer it does nothing.
 */
async function keepWrongWord(
  queryClient: QueryClient,
  learner: SignedInLearner,
  { collectionId: routeCollectionId, source }: LessonAddress,
  answer: ChoiceAnswer,
): Promise<void> {
  if (source.sourceType === 'beginnerVillage') {
    const request = getWrongBeginnerChoiceFavoriteRequest(answer);
    if (!request) return;
    const { vocabularyItemId, idempotencyKey } = request;
    const item = { releaseId: source.releaseId ?? '', topicId: source.topicId ?? '', vocabularyItemId };
    await changeFavorite(queryClient, learner, item, true, idempotencyKey);
    return;
  }
  // There is no entry for a right answer, nor for a wrong one whose word has no stable key. The
  // second case goes on to the favourite below, while the first stops there because its key is
  // null too.
  const entry = getWrongChoiceVocabSavePayload(answer);
  if (entry) return keepInVocabularyBook(queryClient, learner, entry);

  const favoriteKey = getWrongChoicePhraseFavoriteKey(answer);
  const { collectionId, collectionItemId } = answer.question;
  // A question with an empty collection id falls back on the collection of the route.
  const item = { collectionId: collectionId || routeCollectionId, collectionItemId };
  if (favoriteKey) await changeFavorite(queryClient, learner, item, true, favoriteKey);
}
