import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';

import { useAsker } from '@/session/asker';
import { readLearnerMessage } from '@/session/requestErrors';
import type { VocabPracticeMode } from '@/storage/vocabPracticeMode';
import { useServerSilence } from '@/ui/useServerSilence';
import { useSingleFlightMutationAction } from '@/ui/useSingleFlight';
import { getNextVocabStudyRoute } from '../studyRoutes';
import { markVocabWordLearnedForSource } from '../studySources';
import { MobileVocabLearningApiError } from '../vocabLearningApi';
import { buildLessonQuery, refreshStudyProgress, vocabQueryKeys } from '../vocabQueries';
import type { VocabStudyGroup, VocabStudyItem } from '../vocabRecords';
import type { LessonAddress } from './lessonAddress';
import { changeLessonWord, countLearnedWord, listLessonWords } from './lessonWords';

export type Lesson = ReturnType<typeof useLesson>;

type LearnedMark = { word: VocabStudyItem; idempotencyKey: string };

const MARK_FAILURE_MESSAGE = '学习进度同步失败，请稍后重试。';
const MARK_FAILURE_MESSAGES: Partial<Record<VocabPracticeMode, string>> = {
  dictation: '记录已学习失败，请稍后重试。',
  radio: '记录已学习失败，请稍后重试。',
};

/**
 * A lesson as every mode studies it: its words, the learned marks that it sends, and the lesson that follows.
 *
 * A mark counts at once, and no longer when it fails; it then stays as `learning.failure` until it is sent again,
 * another one is sent or the lesson is left.
 */
export function useLesson(mode: VocabPracticeMode, address: LessonAddress) {
  const { collectionId: routeCollectionId, source } = address;
  const asker = useAsker();
  const { userId, accessToken } = asker;
  const queryClient = useQueryClient();
  const query = useQuery(buildLessonQuery(asker, address));
  const group = query.data;
  const collectionId = group?.book.id || routeCollectionId;
  const failureMessage = MARK_FAILURE_MESSAGES[mode] ?? MARK_FAILURE_MESSAGE;

  const changeGroup = (change: (group: VocabStudyGroup) => VocabStudyGroup) =>
    queryClient.setQueryData<VocabStudyGroup>(
      vocabQueryKeys.lesson(userId, address),
      (cached) => cached && change(cached),
    );

  const marking = useMutation({
    // Flashcards show the failure themselves and lock the card; elsewhere a toast tells it as well.
    meta: { suppressGlobalError: mode === 'flashcard', failureMessage },
    async mutationFn({ word, idempotencyKey }: LearnedMark) {
      if (!accessToken) throw new Error('missing-auth');
      const { collectionItemId, wordStableKey = null } = word;
      await markVocabWordLearnedForSource(accessToken, source, {
        collectionId: word.collectionId || collectionId,
        collectionItemId,
        wordStableKey,
        idempotencyKey,
      });
    },
    onSuccess(_answer, { word }) {
      changeGroup((cached) => countLearnedWord(cached, word.collectionItemId));
      refreshStudyProgress(queryClient, userId);
    },
    onError(failure) {
      // A server that refuses may know the lesson otherwise. One that gave no answer would give none now either.
      if (failure instanceof MobileVocabLearningApiError && failure.status > 0) void query.refetch();
    },
  });
  const { mutate, isPending } = useSingleFlightMutationAction(marking.mutateAsync);
  const serverSilence = useServerSilence();
  const latestMark = marking.variables;

  const words = listLessonWords(
    group?.words,
    collectionId,
    marking.isPending ? latestMark?.word.collectionItemId : undefined,
  );

  return {
    asker,
    address,
    /** The source's own name, once it is known. Words without one have it too. */
    collectionId,
    query,
    group,
    words,
    learning: {
      /** Dropped while another one is on its way. The same key marks the same word once. */
      mark: (word: VocabStudyItem, idempotencyKey: string) => void mutate({ word, idempotencyKey }),
      isPending,
      failure:
        marking.isError && latestMark
          ? {
              ...latestMark,
              message: readLearnerMessage(marking.error) || failureMessage,
              retry: () => void mutate(latestMark),
            }
          : undefined,
      /** In place of a wait that may last: the mark goes out once the server is back. */
      serverSilence: isPending ? serverSilence : undefined,
    },
    /** Shows a favourite that was just saved or removed. */
    setFavorited: (collectionItemId: string, favorited: boolean) =>
      changeGroup((cached) => changeLessonWord(cached, collectionItemId, { favorited })),
    /** None after the last lesson. */
    nextRoute: getNextVocabStudyRoute(mode, collectionId, {
      ...source,
      totalItems: group?.book.totalWords ?? 0,
      currentItemCount: words.length,
      nextSourceCursor: group?.nextSourceCursor,
    }),
  };
}
