import {
  skipToken,
  useInfiniteQuery,
  type InfiniteData,
  type InfiniteQueryObserverResult,
  type QueryKey,
  type SkipToken,
} from '@tanstack/react-query';
import type { PagedPage, PagedPageMeta } from '@/session/pagedAnswer';
import { UNKNOWN_ASKER_ID } from '@/session/queryClient';
import { getListProps } from './getListProps';

export type PagedFetchPageRequest = {
  page: number;
  pageSize: number | undefined;
  /** Hand it to the server request, so that a cancelled query cancels that too. */
  signal: AbortSignal;
};

type PagedQueryState<Page> = InfiniteQueryObserverResult<InfiniteData<Page, number>>;

/** `Extra` is what the pages say besides their items. */
export type PagedInfiniteQueryOptions<Item, Extra = unknown> = {
  /** Names the whole list: the learner or "guest", the page size, and every search and filter value. */
  queryKey: QueryKey;
  /** `skipToken` while nobody may ask, as for a guest's favourites: the list is then empty. */
  fetchPage: SkipToken | ((request: PagedFetchPageRequest) => Promise<PagedPage<Item> & Extra>);
  pageSize?: number;
  enabled?: boolean;
  staleTime?: number;
};

export type PagedInfiniteQueryResult<Item, Extra = unknown> = Omit<
  PagedQueryState<PagedPage<Item> & Extra>,
  'fetchNextPage' | 'isLoading'
> & {
  /** The items of every loaded page in order; an id that two pages repeat is there twice. */
  items: Item[];
  /** Of the last loaded page. */
  meta: PagedPageMeta | undefined;
  /** The first page is on its way, or waits for the network or for the session. */
  isLoading: boolean;
  /** Asks for the next page unless anything is loading already, so no page is asked for twice at once. */
  fetchNextPage: () => Promise<unknown>;
  /** All that an `InfiniteFlatList` wants to know of the list. */
  listProps: PagedListProps<Item>;
};

type PagedListProps<Item> = ReturnType<typeof getListProps> & { data: Item[] };

/** A page-numbered server list that grows as the learner scrolls. Call it once per list, on its screen. */
export function usePagedInfiniteQuery<Item, Extra = unknown>({
  queryKey,
  fetchPage,
  pageSize,
  enabled = true,
  staleTime,
}: PagedInfiniteQueryOptions<Item, Extra>): PagedInfiniteQueryResult<Item, Extra> {
  const query = useInfiniteQuery<
    PagedPage<Item> & Extra,
    Error,
    InfiniteData<PagedPage<Item> & Extra, number>,
    QueryKey,
    number
  >({
    queryKey,
    queryFn:
      fetchPage === skipToken
        ? skipToken
        : ({ pageParam, signal }) => fetchPage({ page: pageParam, pageSize, signal }),
    initialPageParam: 1,
    getNextPageParam: ({ meta }) => findNextPage(meta),
    enabled,
    // An explicit undefined would override the cache's defaults.
    ...(staleTime !== undefined && { staleTime }),
  });
  const pages = query.data?.pages;
  const meta = pages?.at(-1)?.meta;
  const items = pages?.flatMap((page) => page.items) ?? [];
  const isAsked = query.fetchStatus !== 'idle' || queryKey.includes(UNKNOWN_ASKER_ID);
  const isLoading = query.isPending && isAsked;
  const fetchNextPage = async () =>
    query.hasNextPage && !query.isFetching
      ? // Two calls before the next render: the second joins the first one's request.
        query.fetchNextPage({ cancelRefetch: false })
      : query;

  return {
    ...query,
    items,
    meta,
    isLoading,
    fetchNextPage,
    listProps: {
      ...getListProps(query),
      data: items,
      isInitialLoading: isLoading,
      onLoadMore: fetchNextPage,
    },
  };
}

function findNextPage(meta: PagedPageMeta | undefined): number | undefined {
  return meta && meta.page < meta.totalPages ? meta.page + 1 : undefined;
}
