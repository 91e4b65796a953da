import { useQuery, useQueryClient } from '@tanstack/react-query';

import type { VocabPracticeMode } from '@/contracts';
import { useAsker } from '@/session/asker';
import { readLearnerMessage } from '@/session/requestErrors';
import { useServerSilence } from '@/ui/status/useServerSilence';
import { getNextVocabStudyRoute } from '../studyRoutes';
import { buildLessonQuery, vocabQueryKeys } from '../vocabQueries';
import type { VocabStudyGroup, VocabStudyItem } from '../vocabRecords';
import { isRefusal, repeatAllFailedMarks, sendLearnedMark, useLearnedMarks } from './learnedMarks';
import type { LessonAddress } from './lessonAddress';
import { changeLessonWord, listLessonWords } from './lessonWords';
import { getMarkedWordKey } from './storedMarks';

export type Lesson = ReturnType<typeof useLesson>;

const MARK_FAILURE_MESSAGE = '学习进度同步失败，请稍后重试。';
const MARK_FAILURE_MESSAGES: Partial<Record<VocabPracticeMode, string>> = {
  dictation: '记录已学习失败，请稍后重试。',
  radio: '记录已学习失败，请稍后重试。',
};

/**
 * A lesson as every mode studies it: its words, the learned marks that it sends, and the lesson that follows. A mark
 * counts at once, and no longer when it fails, until it is sent again.
 */
export function useLesson(mode: VocabPracticeMode, address: LessonAddress) {
  const { collectionId: routeCollectionId, source } = address;
  const asker = useAsker();
  const { userId } = asker;
  const queryClient = useQueryClient();
  const query = useQuery(buildLessonQuery(asker, address));
  const group = query.data;
  const collectionId = group?.book.id || routeCollectionId;
  const failureMessage = MARK_FAILURE_MESSAGES[mode] ?? MARK_FAILURE_MESSAGE;
  const serverSilence = useServerSilence();

  const marks = useLearnedMarks(userId);
  const findMark = (word: VocabStudyItem) => {
    const wordKey = getMarkedWordKey(source, word);
    return marks.find((mark) => mark.wordKey === wordKey);
  };
  const isWordUnsaved = (word: VocabStudyItem) => findMark(word)?.isSaved === false;
  const storedWords = listLessonWords(group?.words, collectionId);
  const unsavedWords = storedWords.filter(isWordUnsaved);
  const failures = unsavedWords.flatMap((word) => findMark(word)?.failure ?? []);
  // All others go out by themselves once the server is back: while it is away, its silence says so.
  const refusals = failures.filter(isRefusal);
  const toldFailures = serverSilence ? refusals : failures;
  // A word is unlearned again only where the page says why.
  const words = storedWords.map((word) => {
    const mark = findMark(word);
    const isTold = mark?.failure && toldFailures.includes(mark.failure);
    return mark && !isTold && !word.learned ? { ...word, learned: true } : word;
  });

  return {
    asker,
    address,
    /** The source's own name, once it is known. Words without one have it too. */
    collectionId,
    query,
    group,
    words,
    learning: {
      /** The same key marks the same word once. */
      mark({ collectionItemId, wordStableKey, ...word }: VocabStudyItem, idempotencyKey: string) {
        if (!asker.accessToken) return;
        const request = {
          collectionId: word.collectionId || collectionId,
          collectionItemId,
          wordStableKey: wordStableKey ?? null,
          idempotencyKey,
        };
        // Flashcards show the failure themselves and lock the card; elsewhere a toast tells it as well.
        const meta = { suppressGlobalError: mode === 'flashcard', failureMessage };
        sendLearnedMark(queryClient, { learner: asker, source, request }, meta);
      },
      /** Not everything that was learned here is saved. */
      isUnsaved: unsavedWords.length > 0,
      isWordUnsaved,
      isPending: unsavedWords.length > failures.length,
      failure: toldFailures[0] && {
        message: `${toldFailures.length} 个单词尚未保存。${readLearnerMessage(toldFailures[0]) || failureMessage}`,
        retry: () => repeatAllFailedMarks(queryClient, userId),
      },
      serverSilence: unsavedWords.length > refusals.length ? serverSilence : undefined,
    },
    /** Shows a favourite that was just saved or removed. */
    setFavorited: (collectionItemId: string, favorited: boolean) =>
      queryClient.setQueryData<VocabStudyGroup>(
        vocabQueryKeys.lesson(userId, address),
        (cached) => cached && changeLessonWord(cached, collectionItemId, { favorited }),
      ),
    /** None after the last lesson. */
    nextRoute: getNextVocabStudyRoute(mode, collectionId, {
      ...source,
      totalItems: group?.book.totalWords ?? 0,
      currentItemCount: words.length,
      nextSourceCursor: group?.nextSourceCursor,
    }),
  };
}
