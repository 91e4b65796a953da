import { useMutation, useQueryClient } from '@tanstack/react-query';

import { buildVocabStatusQuery, dictionaryVocabQueryKeys, saveUserVocabEntry } from '@/dictionary';
import { useAsker } from '@/session/asker';
import { isToldElsewhere, readLearnerMessage } from '@/session/requestErrors';
import { useAppToast } from '@/ui/AppToast';
import { createIdempotencyKey } from '@/ui/idempotencyKeys';
import { useServerSilence } from '@/ui/useServerSilence';
import { useSingleFlightGuard } from '@/ui/useSingleFlight';
import { submitVocabChoiceAnswerForSource } from '../studySources';
import { setBeginnerVillageVocabularyFavorite } from '../vocabLearningApi';
import { buildBeginnerFavoriteStatusQuery, vocabQueryKeys } from '../vocabQueries';
import type { VocabChoiceOptionKey, VocabChoiceQuestion } from '../vocabRecords';
import {
  type ChoicePageState,
  createChoiceIdempotencyKey,
  getWrongBeginnerChoiceFavoriteRequest,
  getWrongChoiceVocabSavePayload,
} from './choiceRules';
import type { LessonAddress } from './lessonAddress';

type Answer = { optionKey: VocabChoiceOptionKey; idempotencyKey: string };

const PAGE_STATES = {
  idle: 'INIT',
  pending: 'SUBMITTING',
  success: 'SUBMITTED',
  error: 'SELECTED',
} as const satisfies Record<string, ChoicePageState>;

/**
 * The answer to one question, which the server marks. Use one instance for each question: what comes in after the
 * learner has moved on is dropped.
 */
export function useChoiceAnswer(address: LessonAddress, question: VocabChoiceQuestion, visitKey: string) {
  const { userId, accessToken } = useAsker();
  const { showToast } = useAppToast();
  const queryClient = useQueryClient();
  const serverSilence = useServerSilence();
  const submission = useSingleFlightGuard();
  const keepWrongWord = useWrongWordKeeper(address, question);

  const answering = useMutation({
    meta: { suppressGlobalError: true },
    async mutationFn({ optionKey, idempotencyKey }: Answer) {
      if (!accessToken) throw new Error('missing-auth');
      const request = { questionId: question.questionId, selectedOptionKey: optionKey, idempotencyKey };
      const result = await submitVocabChoiceAnswerForSource(accessToken, address.source, request);
      await keepWrongWord(accessToken, { optionKey, idempotencyKey }, result.correctOptionKey);
      return result;
    },
    onSuccess() {
      for (const queryKey of [
        vocabQueryKeys.activeWordbooks(userId),
        dictionaryVocabQueryKeys.entries('word', userId),
        vocabQueryKeys.favorites(userId),
      ]) {
        void queryClient.invalidateQueries({ queryKey });
      }
    },
  });
  const { data: result, variables: answer, isError, isPending } = answering;

  function submit(optionKey: VocabChoiceOptionKey) {
    if (result || !submission.tryEnter()) return;
    // The server may have taken the answer that seems to have failed.
    const isRepeated = isError && answer?.optionKey === optionKey;
    const idempotencyKey = isRepeated
      ? answer.idempotencyKey
      : createChoiceIdempotencyKey(question.collectionItemId, createIdempotencyKey(visitKey));
    answering.mutate(
      { optionKey, idempotencyKey },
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
    /** In place of a wait that may last: the answer goes out once the server is back. */
    serverSilence: isPending ? serverSilence : undefined,
  };
}

/** Puts a word that was answered wrongly where the learner keeps words, and lets the favourite button know. */
function useWrongWordKeeper({ source }: LessonAddress, question: VocabChoiceQuestion) {
  const asker = useAsker();
  const queryClient = useQueryClient();

  return async (accessToken: string, answer: Answer, correctOptionKey: string): Promise<void> => {
    const wrongAnswer = {
      question,
      selectedOptionKey: answer.optionKey,
      correctOptionKey,
      answerIdempotencyKey: answer.idempotencyKey,
    };
    if (source.sourceType === 'beginnerVillage') {
      const request = getWrongBeginnerChoiceFavoriteRequest(wrongAnswer);
      if (!request) return;
      const { vocabularyItemId, idempotencyKey } = request;
      const item = { releaseId: source.releaseId ?? '', topicId: source.topicId ?? '', vocabularyItemId };
      const status = await setBeginnerVillageVocabularyFavorite(
        accessToken,
        item.releaseId,
        item.topicId,
        vocabularyItemId,
        true,
        idempotencyKey,
      );
      queryClient.setQueryData(buildBeginnerFavoriteStatusQuery(asker, item).queryKey, status);
      return;
    }
    const payload = getWrongChoiceVocabSavePayload(wrongAnswer);
    if (!payload) return;
    const status = await saveUserVocabEntry(accessToken, payload);
    queryClient.setQueryData(buildVocabStatusQuery('word', asker, payload.wordStableKey).queryKey, status);
  };
}
