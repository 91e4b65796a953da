/*
 * Reads whether an item is saved and offers a toggle that writes the opposite. The status query
 * and the write share one cache key, through which a change reaches `isSaved`.
 */
import { useQuery } from '@tanstack/react-query';

import { useAsker } from '@/session/asker';
import { useOptimisticMark } from '@/ui/writes/useOptimisticMark';
import { buildFavoriteStatusQuery, favorites, learningQueryKeys } from '../learningQueries';
import type { FavoriteStatus, LearningDetailType } from '../readingRecords';

/** Whether the learner has saved what the page shows, and the way to change that. */
export function useLearningFavorite(type: LearningDetailType, id: string, isLoaded: boolean) {
  const asker = useAsker();
  const status = useQuery({ ...buildFavoriteStatusQuery(type, asker, id), enabled: isLoaded });
  // Counts as not saved until the status has arrived.
  const isSaved = status.data?.saved ?? false;
  const { change } = useOptimisticMark<FavoriteStatus>({
    target: id,
    // The action is part of the key, so saving and removing the same item are told apart.
    keySession: (action, target) => `${action}:${target}`,
    queryKey: learningQueryKeys.favoriteStatus(type, asker.userId, id),
    // Must have the shape of the status answer, as `isSaved` is read from it.
    withMark: (_status, saved) => ({ saved }),
    write: (saved, { accessToken, idempotencyKey }) =>
      saved
        ? favorites[type].save(accessToken, id, { idempotencyKey })
        : favorites[type].remove(accessToken, id, idempotencyKey),
    refreshes: [
      learningQueryKeys.favorites(type, asker.userId),
      learningQueryKeys.savedIds(type, asker.userId),
    ],
  });
  return { isSaved, toggle: () => change(!isSaved) };
}
