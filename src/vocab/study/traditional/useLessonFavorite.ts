import { useMutation, useQueryClient } from '@tanstack/react-query';

import type { Asker } from '@/session/asker';
import { createIdempotencyKey } from '@/ui/idempotencyKeys';
import { useSingleFlightMutationAction } from '@/ui/useSingleFlight';
import type { VocabStudyItem } from '../../vocabRecords';
import { changeFavorite, refreshKeptWords } from '../keepWord';
import { getFavoriteTarget } from '../lessonItems';
import type { Lesson } from '../useLesson';

type Change = {
  word: VocabStudyItem;
  toFavorite: boolean;
  asker: Asker;
  setFavorited: Lesson['setFavorited'];
};

/** The favourites of a lesson that shows all its words. One changes at a time: at once, and back if that fails. */
export function useLessonFavorite({ asker: currentAsker, address, query, setFavorited }: Lesson) {
  const queryClient = useQueryClient();
  const changing = useMutation({
    meta: { failureMessage: '词书收藏同步失败，请稍后重试。' },
    async mutationFn({ word, toFavorite, asker }: Change) {
      if (!asker.accessToken) throw new Error('missing-wordbook-favorite-auth');
      const { beginnerVillageFavorite, wordbookFavorite } = getFavoriteTarget(address, word);
      const { collectionId, collectionItemId } = word;
      const item = beginnerVillageFavorite ?? wordbookFavorite ?? { collectionId, collectionItemId };
      const action = beginnerVillageFavorite
        ? 'beginner-vocabulary-favorite'
        : toFavorite
          ? 'wordbook-favorite'
          : 'remove-wordbook-favorite';
      const key = createIdempotencyKey(action, collectionItemId);
      return changeFavorite(queryClient, asker, item, toFavorite, key);
    },
    onSuccess(isFavorite, change) {
      change.setFavorited(change.word.collectionItemId, isFavorite);
      refreshKeptWords(queryClient, change.asker.userId);
    },
    // The server may have done it, though its answer is lost.
    onError: () => void query.refetch(),
  });
  const { mutate, isPending } = useSingleFlightMutationAction(changing.mutateAsync);
  const change = changing.isPending ? changing.variables : undefined;

  return {
    isPending,
    isFavorite: (word: VocabStudyItem) =>
      change?.word.collectionItemId === word.collectionItemId ? change.toFavorite : word.favorited,
    toggle: (word: VocabStudyItem) =>
      void mutate({ word, toFavorite: !word.favorited, asker: currentAsker, setFavorited }),
  };
}
