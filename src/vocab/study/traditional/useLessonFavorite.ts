import { useMutation, useQueryClient } from '@tanstack/react-query';

import type { SignedInLearner } from '@/session/asker';
import { createIdempotencyKey } from '@/ui/writes/idempotencyKeys';
import { useSingleFlightMutationAction } from '@/ui/writes/useSingleFlight';
import type { BeginnerItem, WordbookItem } from '../../vocabQueries';
import type { VocabStudyItem } from '../../vocabRecords';
import { changeFavorite, readFavorite, refreshKeptWords } from '../keepWord';
import { getFavoriteTarget } from '../lessonItems';
import type { Lesson } from '../useLesson';

type Change = {
  learner: SignedInLearner;
  item: WordbookItem | BeginnerItem;
  itemId: string;
  toFavorite: boolean;
  setFavorited: Lesson['setFavorited'];
};

/** The favourites of a lesson that shows all its words. One changes at a time: at once, and back if that fails. */
export function useLessonFavorite({ asker, address, setFavorited }: Lesson) {
  const queryClient = useQueryClient();
  const changing = useMutation({
    meta: { failureMessage: '词书收藏同步失败，请稍后重试。' },
    mutationFn({ learner, item, itemId, toFavorite }: Change) {
      const add = 'vocabularyItemId' in item ? 'beginner-vocabulary-favorite' : 'wordbook-favorite';
      const key = createIdempotencyKey(toFavorite ? add : `remove-${add}`, itemId);
      return changeFavorite(queryClient, learner, item, toFavorite, key);
    },
    onSuccess(isFavorite, change) {
      change.setFavorited(change.itemId, isFavorite);
      refreshKeptWords(queryClient, change.learner.userId);
    },
    onError(_failure, { learner, item, itemId, ...change }) {
      readFavorite(queryClient, learner, item).then(
        (isFavorite) => change.setFavorited(itemId, isFavorite),
        () => {}, // The learner has been told of the failure that came before.
      );
    },
  });
  const { mutate, isPending } = useSingleFlightMutationAction(changing.mutateAsync);
  const change = changing.isPending ? changing.variables : undefined;

  return {
    isPending,
    isFavorite: (word: VocabStudyItem) =>
      change?.itemId === word.collectionItemId ? change.toFavorite : word.favorited,
    toggle(word: VocabStudyItem) {
      if (!asker.accessToken) return;
      const { collectionId, collectionItemId: itemId } = word;
      const target = getFavoriteTarget(address, word);
      const item = target.beginnerVillageFavorite ??
        target.wordbookFavorite ?? { collectionId, collectionItemId: itemId };
      void mutate({ learner: asker, item, itemId, toFavorite: !word.favorited, setFavorited });
    },
  };
}
