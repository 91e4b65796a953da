import { type MutationState, useMutation, useMutationState, useQueryClient } from '@tanstack/react-query';

import type { Asker } from '@/session/asker';
import { emitAppError } from '@/session/eventChannels';
import { isAnswered, isToldElsewhere } from '@/session/requestErrors';
import { requireResult, submitPhotoQuestionText } from './photoQuestionApi';
import type { PhotoQuestionTask, PhotoQuestionTextRequest } from './photoQuestionRecords';
import { photoSolverErrorMessage } from './photoSolverErrorMessage';

type Solving = MutationState<PhotoQuestionTask, Error, PhotoQuestionTextRequest>;

/**
 * The learner's typed question, from the press until its solution has been seen. Solving it may take a minute, in which
 * its page may be closed and opened again.
 */
export function useTypedQuestion({ userId, accessToken }: Asker) {
  const mutations = useQueryClient().getMutationCache();
  const mutationKey = ['typed-question', userId];
  const [solving] = useMutationState({ filters: { mutationKey }, select: ({ state }) => state as Solving });
  const { mutate } = useMutation({
    mutationKey,
    gcTime: Infinity,
    meta: { suppressGlobalError: true },
    mutationFn: async (request: PhotoQuestionTextRequest) =>
      requireResult(await submitPhotoQuestionText(accessToken!, request)),
    onError(failure) {
      // Who has signed out meanwhile has left the question too.
      if (isToldElsewhere(failure) || !mutations.find({ mutationKey })) return;
      emitAppError({ message: photoSolverErrorMessage(failure, 'text'), cause: failure });
    },
  });

  const forget = () => mutations.findAll({ mutationKey }).forEach((mutation) => mutations.remove(mutation));

  return {
    text: solving?.variables?.text,
    isPending: solving?.status === 'pending',
    solution: solving?.data,
    /** Without an answer to the last try, the same question is solved, and counted, once. */
    solve(text: string) {
      const last = mutations.find({ mutationKey })?.state as Solving | undefined;
      if (!accessToken || last?.status === 'pending') return;
      const isSame = last?.variables?.text === text && last.error !== null && !isAnswered(last.error);
      forget();
      mutate(isSame ? last.variables! : { text, idempotencyKey: `text-question:${Date.now()}` });
    },
    forget,
  };
}
