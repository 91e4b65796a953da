import { fireEvent, render, screen } from '@testing-library/react-native';
import type { ComponentProps } from 'react';
import { FlatList, Text } from 'react-native';

import { InfiniteFlatList } from './InfiniteFlatList';

type ListProps = Partial<ComponentProps<typeof InfiniteFlatList<string>>>;

function renderList(props: ListProps) {
  const asked: string[] = [];
  render(
    <InfiniteFlatList
      data={[]}
      renderItem={({ item }) => <Text>{item}</Text>}
      emptyTitle="没有文章"
      errorTitle="加载失败"
      onLoadMore={() => asked.push('next page')}
      onRetry={() => asked.push('all')}
      {...props}
    />,
  );
  return asked;
}

const row = { data: ['дом'] };

test.each<{ state: string; props: ListProps; says: string | RegExp }>([
  { state: 'nothing came', props: {}, says: '没有文章' },
  { state: 'nothing could be loaded', props: { isError: true }, says: '加载失败' },
  {
    state: 'a next page loads',
    props: { ...row, isFetchingNextPage: true, isError: true },
    says: /加载更多$/,
  },
  { state: 'a next page failed', props: { ...row, hasNextPage: true, isError: true }, says: '加载更多失败' },
  { state: 'all is there', props: row, says: '没有更多内容了' },
])('when $state, the list says $says', ({ props, says }) => {
  renderList(props);
  expect(screen.getByText(says)).toBeTruthy();
});

test('the first load shows a skeleton, also after an earlier failure', () => {
  renderList({ isInitialLoading: true, isError: true });
  expect(screen.getByRole('progressbar', { name: '正在加载，请稍候，正在加载内容。' })).toBeTruthy();
  expect(screen.queryByText('加载失败')).toBeNull();
});

test.each<{ failure: string; props: ListProps; asksFor: string }>([
  { failure: 'the first load', props: {}, asksFor: 'all' },
  { failure: 'a next page', props: { ...row, hasNextPage: true }, asksFor: 'next page' },
  { failure: 'the refresh of a complete list', props: row, asksFor: 'all' },
])('after $failure has failed, the retry button asks for $asksFor', ({ props, asksFor }) => {
  const asked = renderList({ ...props, isError: true });
  fireEvent.press(screen.getByRole('button', { name: '重试' }));
  expect(asked).toEqual([asksFor]);
});

test('the next page is asked for near the end, however low the skeleton was', () => {
  const layout = (height: number) => ({ nativeEvent: { layout: { height } } });
  const onLoadMore = jest.fn();
  const list = { hasNextPage: true, onLoadMore, renderItem: () => null };
  render(<InfiniteFlatList {...list} data={[]} isInitialLoading />);
  fireEvent(screen.UNSAFE_getByType(FlatList), 'layout', layout(600));
  fireEvent(screen.getByRole('progressbar'), 'layout', layout(200));

  screen.rerender(<InfiniteFlatList {...list} data={row.data} />);
  const rows = screen.UNSAFE_getByType(FlatList);
  fireEvent(rows, 'contentSizeChange', 390, 1000);
  expect(onLoadMore).not.toHaveBeenCalled();
  fireEvent(rows, 'scroll', {
    nativeEvent: { contentOffset: { y: 200 }, layoutMeasurement: { height: 600 } },
  });
  expect(onLoadMore).toHaveBeenCalledTimes(1);
});
