import { type Mutation, type QueryClient, useMutationState } from '@tanstack/react-query';

import type { SignedInLearner } from '@/session/asker';
import { type QueryMeta, refetchQuietly } from '@/session/queryClient';
import { markVocabWordLearnedForSource } from '../studySources';
import { MobileVocabLearningApiError } from '../vocabLearningApi';
import { refreshStudyProgress, vocabQueryKeys } from '../vocabQueries';
import type { VocabStudyGroup } from '../vocabRecords';
import { countLearnedWord } from './lessonWords';
import { getMarkedWordKey, type StoredMark, storeMark } from './storedMarks';

/** "This learner has learned this word": all that it takes to say so later, from wherever the learner is by then. */
export type LearnedMark = StoredMark & { learner: SignedInLearner };

export type MarkProgress = {
  /** Of the word, as `getMarkedWordKey` gives it. */
  wordKey: string;
  /** The server has it. */
  isSaved: boolean;
  /** Why the server hasn't taken the mark. None while it waits for its turn, or is on its way. */
  failure: Error | null;
};

type SendingMark = Mutation<unknown, Error, LearnedMark>;

const getMarksKey = (userId: string) => ['vocab-learning', 'learned-marks', userId];

function listMarks(client: QueryClient, userId: string): SendingMark[] {
  return client.getMutationCache().findAll({ mutationKey: getMarksKey(userId) }) as SendingMark[];
}

/**
 * Tells the server of a learned word. Marks go out one after another, and wait for a server that is away. One that
 * fails is kept, whatever becomes of its screen and the application, and goes out again by itself. A word that is still
 * to be told of is told once, under its first key. A mark that the server refuses waits for the learner: to try again,
 * or to learn the word anew.
 */
export function sendLearnedMark(client: QueryClient, mark: LearnedMark, meta: QueryMeta): void {
  const wordKey = getMarkedWordKey(mark.source, mark.request);
  const earlier = listMarks(client, mark.learner.userId).find(
    ({ options }) => options.mutationKey?.at(-1) === wordKey,
  );
  if (!earlier) return send(client, mark, meta);
  const { status, error, variables } = earlier.state;
  if (status !== 'error') return;
  client.getMutationCache().remove(earlier);
  send(client, isRefusal(error) ? mark : variables!, meta);
}

function send(client: QueryClient, mark: LearnedMark, meta?: QueryMeta): void {
  const { learner, source, request } = mark;
  const { userId, accessToken } = learner;
  storeMark(userId, mark, true);
  const sending: SendingMark = client.getMutationCache().build(client, {
    mutationKey: [...getMarksKey(userId), getMarkedWordKey(source, request)],
    meta,
    scope: { id: 'learned-marks' },
    networkMode: 'online',
    gcTime: Infinity,
    mutationFn: () => markVocabWordLearnedForSource(accessToken, source, request),
    onSuccess: () => storeMark(userId, mark, false),
    onError(failure) {
      if (!isRefusal(failure)) return;
      // What is wrong with it now would be wrong at each start, and the server may know the lesson otherwise.
      storeMark(userId, mark, false);
      refetchQuietly(client, [...vocabQueryKeys.allLessons, userId]);
    },
  });
  void sending
    .execute(mark)
    .then(
      () => repeatFailedMark(client, userId),
      () => {}, // The query client reports it, and the screen shows it.
    )
    .then(() => countSavedMarks(client, userId));
}

/** Not one of a server that is ill, too slow or too busy: that may take the same mark later. */
export function isRefusal(failure: Error | null): boolean {
  if (!(failure instanceof MobileVocabLearningApiError)) return false;
  const { status } = failure;
  return status >= 400 && status < 500 && status !== 408 && status !== 429;
}

/**
 * Sends the failed mark again that has waited longest since its last try. When the server takes it, the next one
 * follows: one that can't be saved now costs one request, however many wait. Refused ones go only when the learner
 * says so.
 */
export function repeatFailedMark(client: QueryClient, userId: string): void {
  const failed = listMarks(client, userId).find(({ state: { error } }) => error && !isRefusal(error));
  // The learner has been told of its failure.
  if (failed) repeat(client, failed, { ...failed.meta, suppressGlobalError: true });
}

/** The learner wants all that has failed to be tried again. */
export function repeatAllFailedMarks(client: QueryClient, userId: string): void {
  for (const mark of listMarks(client, userId)) {
    if (mark.state.status === 'error') repeat(client, mark, mark.meta);
  }
}

/** Goes to the end of the line. */
function repeat(client: QueryClient, failed: SendingMark, meta?: QueryMeta): void {
  client.getMutationCache().remove(failed);
  send(client, failed.state.variables!, meta);
}

/**
 * Once the line is empty, and not after each mark: the lists that show the learner's progress are read anew. Until then
 * the saved marks stay, since a lesson that was read meanwhile may not know of them.
 */
function countSavedMarks(client: QueryClient, userId: string): void {
  const marks = listMarks(client, userId);
  const saved = marks.filter(({ state }) => state.status === 'success');
  if (saved.length === 0 || marks.some(({ state }) => state.status === 'pending')) return;
  client.setQueriesData<VocabStudyGroup>(
    { queryKey: [...vocabQueryKeys.allLessons, userId] },
    (lesson) =>
      lesson &&
      saved.reduce((counted, { state }) => countLearnedWord(counted, state.variables!.request), lesson),
  );
  refreshStudyProgress(client, userId);
  for (const mark of saved) client.getMutationCache().remove(mark);
}

/** The learner has signed out. What isn't saved is on the phone, and goes out when they are back. */
export function leaveMarks(client: QueryClient, userId: string): void {
  for (const mark of listMarks(client, userId)) client.getMutationCache().remove(mark);
}

/** The marks of all lessons, until they are saved and counted. */
export function useLearnedMarks(userId: string): MarkProgress[] {
  return useMutationState({
    filters: { mutationKey: getMarksKey(userId) },
    select: ({ options, state }): MarkProgress => ({
      wordKey: String(options.mutationKey?.at(-1)),
      isSaved: state.status === 'success',
      failure: state.error,
    }),
  });
}
