import { useMutation, useQueryClient } from '@tanstack/react-query';

import { createIdempotencyKey } from '@/ui/idempotencyKeys';
import { useSingleFlightMutationAction } from '@/ui/useSingleFlight';
import { vocabQueryKeys } from '../../vocabQueries';
import type { VocabStudyItem } from '../../vocabRecords';
import { writeFavorite } from '../../writeFavorite';
import { getFavoriteTarget } from '../lessonItems';
import type { Lesson } from '../useLesson';

type Change = { word: VocabStudyItem; toFavorite: boolean };

/** The favourites of a lesson that shows all its words. One changes at a time: at once, and back if that fails. */
export function useLessonFavorite({ asker, address, setFavorited }: Lesson) {
  const queryClient = useQueryClient();
  const changing = useMutation({
    meta: { failureMessage: '词书收藏同步失败，请稍后重试。' },
    async mutationFn({ word, toFavorite }: Change) {
      if (!asker.accessToken) throw new Error('missing-wordbook-favorite-auth');
      const { beginnerVillageFavorite, wordbookFavorite } = getFavoriteTarget(address, word);
      const { collectionId, collectionItemId } = word;
      return writeFavorite(
        asker.accessToken,
        beginnerVillageFavorite ?? wordbookFavorite ?? { collectionId, collectionItemId },
        toFavorite,
        createIdempotencyKey(toFavorite ? 'wordbook-favorite' : 'remove-wordbook-favorite', collectionItemId),
      );
    },
    onSuccess({ favorited }, { word }) {
      setFavorited(word.collectionItemId, favorited);
      for (const queryKey of [
        vocabQueryKeys.allLessons,
        vocabQueryKeys.allFavorites,
        vocabQueryKeys.activeWordbooks(asker.userId),
      ]) {
        void queryClient.invalidateQueries({ queryKey });
      }
    },
  });
  const { mutate, isPending } = useSingleFlightMutationAction(changing.mutateAsync);
  const change = changing.isPending ? changing.variables : undefined;

  return {
    isPending,
    isFavorite: (word: VocabStudyItem) =>
      change?.word.collectionItemId === word.collectionItemId ? change.toFavorite : word.favorited,
    toggle: (word: VocabStudyItem) => void mutate({ word, toFavorite: !word.favorited }),
  };
}
