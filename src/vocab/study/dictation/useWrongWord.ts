import { useMutation, useQueryClient } from '@tanstack/react-query';

import type { Asker } from '@/session/asker';
import { readLearnerMessage } from '@/session/requestErrors';
import { createIdempotencyKey } from '@/ui/writes/idempotencyKeys';
import { useSingleFlightMutationAction } from '@/ui/writes/useSingleFlight';
import type { VocabStudyItem } from '../../vocabRecords';
import { changeFavorite, keepInVocabularyBook, refreshKeptWords } from '../keepWord';
import { getFavoriteTarget } from '../lessonItems';
import type { Lesson } from '../useLesson';

const FAILURE_MESSAGE = '加入生词本失败，请稍后重试。';

type WrongWord = { wrongWord: VocabStudyItem; asker: Asker; idempotencyKey: string };

/** Keeps the word on screen, once it was spelt wrongly, where the learner keeps words of this source. */
export function useWrongWord(
  { address, asker: currentAsker }: Lesson,
  word: VocabStudyItem,
  visitKey: string,
) {
  const queryClient = useQueryClient();

  const keeping = useMutation({
    meta: { failureMessage: FAILURE_MESSAGE },
    async mutationFn({ wrongWord, asker, idempotencyKey }: WrongWord) {
      if (!asker.accessToken) throw new Error('missing-auth');
      const { collectionId, collectionItemId } = wrongWord;
      const { wordbookFavorite, beginnerVillageFavorite } = getFavoriteTarget(address, wrongWord);
      const wordStableKey = wrongWord.wordStableKey?.trim();
      // Phrases have no such key. They are kept as favourites, like everything in a lesson of favourites.
      if (wordbookFavorite && wordStableKey && address.source.sourceType !== 'wordbookFavorites') {
        const reviewContext = { collectionId, collectionItemId, mode: 'dictation' } as const;
        const entry = { wordStableKey, idempotencyKey, reviewContext };
        return keepInVocabularyBook(queryClient, asker, entry);
      }
      const item = wordbookFavorite ?? beginnerVillageFavorite;
      if (!item) throw new Error('新手村学习参数不完整，请返回后重试。');
      await changeFavorite(queryClient, asker, item, true, idempotencyKey);
    },
    onSuccess: (_answer, { asker }) => refreshKeptWords(queryClient, asker.userId),
  });
  const { mutate, isPending } = useSingleFlightMutationAction(keeping.mutateAsync);
  const latest = keeping.variables;
  const isAboutWord = latest?.wrongWord.collectionItemId === word.collectionItemId;

  return {
    isPending,
    /** Each wrong answer is one of its own. */
    keep() {
      const name = word.wordStableKey?.trim() || word.collectionItemId;
      const idempotencyKey = createIdempotencyKey('dictation-wrong', name, visitKey);
      void mutate({ wrongWord: word, asker: currentAsker, idempotencyKey });
    },
    /** This word: as the server has said, or is about to say. */
    isKept: isAboutWord && keeping.isSuccess,
    isBeingKept: isAboutWord && keeping.isPending,
    failure:
      isAboutWord && keeping.isError
        ? {
            message: readLearnerMessage(keeping.error) || FAILURE_MESSAGE,
            retry: () => void mutate(latest),
          }
        : undefined,
    /** The learner has taken the word out again, or tries anew. */
    forget: keeping.reset,
  };
}
