import {
  type Mutation,
  onlineManager,
  type QueryClient,
  useMutationState,
  useQueryClient,
} from '@tanstack/react-query';
import { useEffect } from 'react';

import { type SignedInLearner, useAsker } from '@/session/asker';
import { type QueryMeta, refetchQuietly } from '@/session/queryClient';
import { markVocabWordLearnedForSource, type VocabStudySource } from '../studySources';
import { MobileVocabLearningApiError } from '../vocabLearningApi';
import { refreshStudyProgress, vocabQueryKeys } from '../vocabQueries';
import type { VocabLearnedRequest, VocabStudyGroup } from '../vocabRecords';
import { countLearnedWord } from './lessonWords';
import { readStoredMarks, type StoredMark, storeMark } from './storedMarks';

/** "This learner has learned this word": all that it takes to say so later, from wherever the learner is by then. */
export type LearnedMark = StoredMark & { learner: SignedInLearner };

export type UnsentMark = {
  /** Of the word, as `getMarkedWordKey` gives it. */
  wordKey: string;
  /** Why the server hasn't taken the mark. None while it waits for its turn, or is on its way. */
  failure: Error | null;
};

type SendingMark = Mutation<unknown, Error, LearnedMark>;

const getMarksKey = (userId: string) => ['vocab-learning', 'learned-marks', userId];

/** Wordbooks may number their words alike. */
export function getMarkedWordKey(
  { sourceType }: VocabStudySource,
  { collectionId, collectionItemId }: Pick<VocabLearnedRequest, 'collectionId' | 'collectionItemId'>,
): string {
  return JSON.stringify([sourceType || 'wordCollection', collectionId, collectionItemId]);
}

/**
 * Tells the server of a learned word. Marks go out one after another, and wait for a server that is away. One that
 * fails is kept, whatever becomes of its screen and the application, and goes out again before the next. A word that
 * is still to be told of is told once, under its first key. A mark that the server refuses waits for the learner: to
 * try again, or to learn the word anew.
 */
export function sendLearnedMark(client: QueryClient, mark: LearnedMark, meta: QueryMeta): void {
  sendFailedMarks(client, mark.learner);
  const { learner, source, request } = mark;
  const marks = client.getMutationCache();
  const mutationKey = [...getMarksKey(learner.userId), getMarkedWordKey(source, request)];
  const earlier = marks.find({ mutationKey });
  if (earlier && !isRefusal(earlier.state.error)) return;
  if (earlier) marks.remove(earlier);
  storeMark(learner.userId, mark, true);

  const sending: SendingMark = marks.build(client, {
    mutationKey,
    meta,
    scope: { id: 'learned-marks' },
    networkMode: 'online',
    gcTime: Infinity,
    mutationFn: ({ learner: { accessToken } }) => markVocabWordLearnedForSource(accessToken, source, request),
    onSuccess() {
      storeMark(learner.userId, mark, false);
      const lessons = { queryKey: [...vocabQueryKeys.allLessons, learner.userId] };
      client.setQueriesData<VocabStudyGroup>(
        lessons,
        (lesson) => lesson && countLearnedWord(lesson, request),
      );
      refreshStudyProgress(client, learner.userId);
    },
    onError(failure) {
      if (failure instanceof MobileVocabLearningApiError && failure.status === 0) {
        return sendOnceServerIsBack(client, learner);
      }
      if (!isRefusal(failure)) return;
      // What is wrong with it now would be wrong at each start, and the server may know the lesson otherwise.
      storeMark(learner.userId, mark, false);
      refetchQuietly(client, [...vocabQueryKeys.allLessons, learner.userId]);
    },
  });
  send(client, sending, mark);
}

/** Not one of a server that is ill, too slow or too busy: that may take the same mark later. */
function isRefusal(failure: Error | null): boolean {
  if (!(failure instanceof MobileVocabLearningApiError)) return false;
  const { status } = failure;
  return status >= 400 && status < 500 && status !== 408 && status !== 429;
}

/**
 * Sends the learner's marks that have failed, in their order. Those that were refused go only when the learner says so:
 * each would be refused again, and the learner told of it at every further word.
 */
export function sendFailedMarks(client: QueryClient, learner: SignedInLearner, withRefused = false): void {
  const marks = client.getMutationCache();
  const failed = marks.findAll({ mutationKey: getMarksKey(learner.userId), status: 'error' });
  for (const sending of failed as SendingMark[]) {
    const { error, variables } = sending.state;
    // The learner may have signed in anew since.
    if (withRefused || !isRefusal(error)) send(client, sending, { ...variables!, learner });
  }
}

/** The screen has said that all goes on by itself then. */
function sendOnceServerIsBack(client: QueryClient, learner: SignedInLearner): void {
  const stop = onlineManager.subscribe((isServerThere) => {
    if (!isServerThere) return;
    stop();
    sendFailedMarks(client, learner);
  });
}

function send(client: QueryClient, sending: SendingMark, mark: LearnedMark): void {
  sending.execute(mark).then(
    () => client.getMutationCache().remove(sending),
    () => {}, // The query client reports it, and the screen shows it.
  );
}

/** Sends what an earlier run of the application could not. */
export function useStoredMarks(): void {
  const client = useQueryClient();
  const asker = useAsker();
  useEffect(() => {
    if (!asker.accessToken) return;
    void readStoredMarks(asker.userId).then((stored) => {
      for (const mark of stored) {
        sendLearnedMark(client, { ...mark, learner: asker }, { suppressGlobalError: true });
      }
    });
  }, [client, asker]);
}

/** What the server has yet to take of a learner's marks, from all lessons. */
export function useUnsentMarks(userId: string): UnsentMark[] {
  return useMutationState({
    filters: { mutationKey: getMarksKey(userId), predicate: ({ state }) => state.status !== 'success' },
    select: ({ options, state }): UnsentMark => ({
      wordKey: String(options.mutationKey?.at(-1)),
      failure: state.error,
    }),
  });
}
