import { queryOptions, skipToken, useQuery, useQueryClient } from '@tanstack/react-query';
import { type Asker, useAsker } from '@/session/asker';
import { beginnerVillageCacheKey, writeBeginnerVillageCache } from '@/storage/beginnerVillageCache';
import { usePagedInfiniteQuery } from '@/ui/lists/usePagedInfiniteQuery';
import { BEGINNER_RELEASE_KEY } from '@/vocab';
import {
  type BeginnerVillageSection,
  type BeginnerVillageSections,
  fetchBeginnerVillageBundle,
  fetchBeginnerVillagePage,
  mayBeOutdated,
} from './beginnerVillageApi';

const ROOT = 'beginner-village';
export const beginnerVillageQueryKeys = {
  bundle: (userId: string) => [...BEGINNER_RELEASE_KEY, userId],
  dialogue: (releaseId: string, dialogueId: string) => [ROOT, releaseId, 'dialogue', dialogueId],
  sentenceFavorites: (userId: string) => [ROOT, 'utterance-favorites', userId],
};

const BUNDLE_STALE_AFTER_MS = 300_000;
export const BEGINNER_PAGE_SIZE = 20;

function buildBeginnerVillageBundleQuery({ userId, accessToken }: Asker) {
  return queryOptions({
    queryKey: beginnerVillageQueryKeys.bundle(userId),
    queryFn: accessToken
      ? async ({ signal }) => {
          const bundle = await fetchBeginnerVillageBundle(accessToken, signal);
          await writeBeginnerVillageCache(beginnerVillageCacheKey(userId), bundle);
          return bundle;
        }
      : skipToken,
    staleTime: BUNDLE_STALE_AFTER_MS,
    // Each page of the village says so itself.
    meta: { suppressGlobalError: true },
  });
}

export const useBeginnerVillageBundle = () => useQuery(buildBeginnerVillageBundleQuery(useAsker()));

/** Passes an answer on. If it speaks of another release, the bundle is read anew, and its pages follow. */
export function useReleaseWatch() {
  const { userId } = useAsker();
  const queryClient = useQueryClient();
  return async <Answer>(answer: Promise<Answer>): Promise<Answer> => {
    try {
      return await answer;
    } catch (failure) {
      if (mayBeOutdated(failure)) {
        void queryClient.invalidateQueries({ queryKey: beginnerVillageQueryKeys.bundle(userId) });
      }
      throw failure;
    }
  };
}

type SectionOptions = {
  keyword?: string;
  /** It tells what the learner has done, so the next one on this phone gets another. */
  isPersonal?: boolean;
};

/** One section of a release, page by page. */
export function useBeginnerVillageSection<Section extends BeginnerVillageSection>(
  releaseId: string,
  section: Section,
  { keyword, isPersonal }: SectionOptions = {},
) {
  const { accessToken, userId } = useAsker();
  const watchRelease = useReleaseWatch();
  const particulars = [keyword, isPersonal && userId].filter((part) => typeof part === 'string');
  return usePagedInfiniteQuery<BeginnerVillageSections[Section]>({
    queryKey: [ROOT, releaseId, section, ...particulars],
    pageSize: BEGINNER_PAGE_SIZE,
    fetchPage: accessToken
      ? ({ page, signal }) =>
          watchRelease(
            fetchBeginnerVillagePage(accessToken, releaseId, section, {
              page,
              pageSize: BEGINNER_PAGE_SIZE,
              keyword,
              signal,
            }),
          )
      : skipToken,
  });
}
