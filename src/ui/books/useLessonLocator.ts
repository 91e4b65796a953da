import type { InfiniteData, UseInfiniteQueryResult } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';
import type { FlatList } from 'react-native';

import {
  ensureLessonSelectionIndexLoaded,
  type LessonSelectionLoadState,
  readLessonSelectionHistory,
  writeLessonSelectionHistory,
} from '@/storage/lessonSelectionHistory';
import { useAppToast } from '../layers/AppToast';

/** Where the lesson comes to stand, as a share of the list's height. */
const VIEW_POSITION = 0.18;
/** So long may a list take to draw the rows on the way. */
const SCROLL_LIMIT_MS = 4000;

type LessonLocatorOptions<Page> = {
  /** Names the list of lessons. */
  contentKey: string;
  userId: string;
  query: UseInfiniteQueryResult<InfiniteData<Page>>;
  getLessons: (page: Page) => readonly unknown[];
  goneMessage: string;
  failureMessage: string;
};

/**
 * Remembers which lesson of a list the learner entered last, and leads back to it. `LessonListPage` shows the way.
 */
export function useLessonLocator<Page>({
  contentKey,
  userId,
  query,
  getLessons,
  goneMessage,
  failureMessage,
}: LessonLocatorOptions<Page>) {
  const { showToast } = useAppToast();
  const list = useRef<Pick<FlatList, 'scrollToIndex' | 'scrollToOffset'>>(null);
  const wantedIndex = useRef<number>(undefined);
  const scrollDeadline = useRef(0);
  const [index, setIndex] = useState<number | null>(null);
  const [isLocating, setIsLocating] = useState(false);
  const loaded = describeLoaded(query);

  function describeLoaded({ data, hasNextPage, isPlaceholderData }: typeof query): LessonSelectionLoadState {
    const pages = isPlaceholderData ? [] : (data?.pages ?? []);
    return { loadedCount: pages.flatMap(getLessons).length, hasNextPage };
  }

  useEffect(() => {
    let isWanted = true;
    void readLessonSelectionHistory({ contentKey, userId }).then((stored) => {
      if (isWanted) setIndex(stored);
    });
    return () => {
      isWanted = false;
      setIndex(null);
    };
  }, [contentKey, userId]);

  const scrollTo = (target: number) =>
    requestAnimationFrame(() =>
      list.current?.scrollToIndex({ index: target, viewPosition: VIEW_POSITION, animated: true }),
    );

  // Lists refuse to go to a row that they haven't been given yet.
  useEffect(() => {
    const wanted = wantedIndex.current;
    if (wanted === undefined || wanted >= loaded.loadedCount) return;
    wantedIndex.current = undefined;
    scrollDeadline.current = Date.now() + SCROLL_LIMIT_MS;
    scrollTo(wanted);
  });

  async function locate() {
    if (index === null || isLocating) return;
    setIsLocating(true);
    try {
      const isThere = await ensureLessonSelectionIndexLoaded({
        initialState: loaded,
        loadNextPage: async () => describeLoaded(await query.fetchNextPage({ throwOnError: true })),
        targetIndex: index,
      });
      if (isThere) wantedIndex.current = index;
      else {
        setIndex(null);
        showToast(goneMessage);
      }
    } catch {
      showToast(failureMessage);
    }
    setIsLocating(false);
  }

  return {
    /** Call it when the learner enters a lesson. */
    remember(entered: number) {
      setIndex(entered);
      void writeLessonSelectionHistory({ contentKey, index: entered, userId });
    },
    isVisible: index !== null && loaded.loadedCount > 0,
    isLocating,
    locate: () => void locate(),
    listProps: {
      onListRef: (present: typeof list.current) => void (list.current = present),
      /** A row that was never drawn has no place yet: go near it, which draws more rows, and try again. */
      onScrollToIndexFailed(failure: { index: number; averageItemLength: number }) {
        if (Date.now() > scrollDeadline.current) return;
        const offset = failure.averageItemLength * failure.index;
        list.current?.scrollToOffset({ offset, animated: false });
        scrollTo(failure.index);
      },
    },
  };
}
