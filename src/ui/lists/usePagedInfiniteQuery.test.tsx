import { notifyManager, QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { usePagedInfiniteQuery, type PagedFetchPageRequest } from './usePagedInfiniteQuery';

// The cache tells its news outside of React's own updates.
notifyManager.setNotifyFunction(act);

/** A server list of three pages with two items each; `failing` holds the pages that are refused. */
function renderPagedList() {
  const asked: number[] = [];
  const failing = new Set<number>();
  const cache = new QueryClient({ defaultOptions: { queries: { retry: false, gcTime: Infinity } } });
  const fetchPage = async ({ page, pageSize = 0 }: PagedFetchPageRequest) => {
    asked.push(page);
    if (failing.has(page)) throw new Error('refused');
    return { items: [`${page}a`, `${page}b`], meta: { page, pageSize, total: 6, totalPages: 3 } };
  };
  const { result } = renderHook(
    () => usePagedInfiniteQuery({ queryKey: ['words'], fetchPage, pageSize: 2 }),
    {
      wrapper: ({ children }: { children: ReactNode }) => (
        <QueryClientProvider client={cache}>{children}</QueryClientProvider>
      ),
    },
  );
  return { list: result, asked, failing };
}

test('the end reached twice before the next render asks for one page, until there are no more', async () => {
  const { list, asked } = renderPagedList();
  await waitFor(() => expect(list.current.items).toEqual(['1a', '1b']));

  for (const page of [2, 3, 3]) {
    await act(() => Promise.all([list.current.fetchNextPage(), list.current.fetchNextPage()]));
    await waitFor(() => expect(list.current.meta?.page).toBe(page));
  }

  expect(asked).toEqual([1, 2, 3]);
  expect(list.current.items).toEqual(['1a', '1b', '2a', '2b', '3a', '3b']);
  expect(list.current.hasNextPage).toBe(false);
});

test('a refused page keeps the rows and can be asked for again; a refresh starts from the first page', async () => {
  const { list, asked, failing } = renderPagedList();
  await waitFor(() => expect(list.current.hasNextPage).toBe(true));

  failing.add(2);
  await act(() => list.current.fetchNextPage());
  await waitFor(() => expect(list.current.isFetchNextPageError).toBe(true));
  expect(list.current.items).toEqual(['1a', '1b']);

  failing.clear();
  await act(() => list.current.fetchNextPage());
  await waitFor(() => expect(list.current.items).toHaveLength(4));

  await act(() => list.current.refetch());
  expect(asked).toEqual([1, 2, 2, 1, 2]);
});
