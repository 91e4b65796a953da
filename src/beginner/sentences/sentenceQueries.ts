import { queryOptions, skipToken, useMutation, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { type Asker, type SignedInLearner, useAsker } from '@/session/asker';
import { refetchQuietly } from '@/session/queryClient';
import { isToldElsewhere } from '@/session/requestErrors';
import { useAppToast } from '@/ui/layers/AppToast';
import type { PagedInfiniteQueryOptions } from '@/ui/lists/usePagedInfiniteQuery';
import { useSingleFlightMutationAction } from '@/ui/writes/useSingleFlight';
import {
  fetchBeginnerSentenceFavorites,
  fetchBeginnerVillageDialogue,
  fetchSavedBeginnerSentenceIds,
  removeBeginnerSentenceFavorite,
  saveBeginnerSentenceFavorite,
} from '../beginnerVillageApi';
import { BEGINNER_PAGE_SIZE, beginnerVillageQueryKeys, useReleaseWatch } from '../beginnerVillageQueries';
import type { BeginnerUtteranceFavorite } from '../beginnerVillageRecords';

/** Builds the query of one dialogue with its sentences. */
export function useDialogueQueries(releaseId: string) {
  const { accessToken } = useAsker();
  const watchRelease = useReleaseWatch();
  return (dialogueId: string) =>
    queryOptions({
      queryKey: beginnerVillageQueryKeys.dialogue(releaseId, dialogueId),
      queryFn: accessToken
        ? ({ signal }) =>
            watchRelease(fetchBeginnerVillageDialogue(accessToken, releaseId, dialogueId, signal))
        : skipToken,
    });
}

export function buildSentenceFavoritesQuery({
  userId,
  accessToken,
}: Asker): PagedInfiniteQueryOptions<BeginnerUtteranceFavorite> {
  return {
    queryKey: beginnerVillageQueryKeys.sentenceFavorites(userId),
    pageSize: BEGINNER_PAGE_SIZE,
    fetchPage: accessToken
      ? ({ page, signal }) =>
          fetchBeginnerSentenceFavorites(accessToken, { page, pageSize: BEGINNER_PAGE_SIZE, signal })
      : skipToken,
  };
}

/** Which of a dialogue's sentences are saved. */
export function buildSavedSentencesQuery({ userId, accessToken }: Asker, sentenceIds: string[]) {
  return queryOptions({
    queryKey: [...beginnerVillageQueryKeys.sentenceFavorites(userId), 'saved', sentenceIds],
    queryFn: accessToken
      ? ({ signal }) => fetchSavedBeginnerSentenceIds(accessToken, sentenceIds, signal)
      : skipToken,
  });
}

type FavoriteChange = { learner: SignedInLearner; sentenceId: string; isFavorite: boolean };

/** Saves a sentence, or takes it off the favourites. It is pending until the learner sees what the server then says. */
export function useSentenceFavoriteChange() {
  const asker = useAsker();
  const { showToast } = useAppToast();
  const queryClient = useQueryClient();
  const [changingId, setChangingId] = useState<string>();
  const { mutateAsync } = useMutation({
    meta: { suppressGlobalError: true },
    mutationFn: ({ learner: { accessToken }, sentenceId, isFavorite }: FavoriteChange) =>
      isFavorite
        ? saveBeginnerSentenceFavorite(accessToken, sentenceId)
        : removeBeginnerSentenceFavorite(accessToken, sentenceId),
    onMutate: ({ sentenceId }) => setChangingId(sentenceId),
    onSuccess: (_answer, { learner: { userId } }) =>
      queryClient.invalidateQueries({ queryKey: beginnerVillageQueryKeys.sentenceFavorites(userId) }),
    onError(failure, { learner: { userId } }) {
      refetchQuietly(queryClient, beginnerVillageQueryKeys.sentenceFavorites(userId));
      if (!isToldElsewhere(failure)) showToast('暂时无法同步收藏，请稍后重试。', { tone: 'error' });
    },
  });
  const { isPending, mutate } = useSingleFlightMutationAction(mutateAsync);
  return {
    changingId: isPending ? changingId : undefined,
    change(sentenceId: string, isFavorite: boolean) {
      if (asker.accessToken) void mutate({ learner: asker, sentenceId, isFavorite });
    },
  };
}
