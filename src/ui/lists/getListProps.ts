import type { UseInfiniteQueryResult } from '@tanstack/react-query';

/** What an `InfiniteFlatList` wants to know of a query that loads one page after another, but for its rows. */
export function getListProps(query: UseInfiniteQueryResult) {
  return {
    hasNextPage: query.hasNextPage,
    // What is shown meanwhile belongs to another list.
    isInitialLoading: query.isPending || query.isPlaceholderData,
    isFetchingNextPage: query.isFetchingNextPage,
    isRefetching: query.isRefetching,
    isError: query.isError,
    onLoadMore: () => query.fetchNextPage({ cancelRefetch: false }),
    onRefresh: () => query.refetch(),
    onRetry: () => query.refetch(),
  };
}
