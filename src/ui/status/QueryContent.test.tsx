import { onlineManager } from '@tanstack/react-query';
import { act, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { type ContentQuery, QueryContent } from './QueryContent';

const waiting: ContentQuery<string> = { data: undefined, error: null, isFetching: true, refetch: () => {} };
const failed = { ...waiting, error: new Error('refused'), isFetching: false };
const answered = { ...waiting, data: 'дом', isFetching: false };
const staleAfterFailure = { ...failed, data: 'дом' };

const draw = (query: ContentQuery<string>, failureHidesContent = false) => (
  <QueryContent query={query} failureHidesContent={failureHidesContent} topBar={<Text>返回</Text>}>
    {(word) => <Text>{word}</Text>}
  </QueryContent>
);

test.each([
  { state: 'a wait', query: waiting, shows: '正在加载', hasTopBar: true },
  { state: 'a failure', query: failed, shows: '加载失败', hasTopBar: true },
  { state: 'an answer', query: answered, shows: 'дом', hasTopBar: false },
  { state: 'a failed refresh', query: staleAfterFailure, shows: 'дом', hasTopBar: false },
  {
    state: 'a failed refresh that counts',
    query: staleAfterFailure,
    hides: true,
    shows: '加载失败',
    hasTopBar: true,
  },
])('$state shows $shows', ({ query, hides, shows, hasTopBar }) => {
  render(draw(query, hides));
  expect(screen.getByText(shows)).toBeOnTheScreen();
  expect(screen.queryByText('返回') !== null).toBe(hasTopBar);
});

test('a wait for a silent server is called that, on a later page at once; a failure stays one', () => {
  jest.useFakeTimers();
  onlineManager.setOnline(false);
  const firstPage = render(draw(waiting));
  act(() => jest.advanceTimersByTime(3_000));
  expect(screen.getByText('暂时连不上服务器')).toBeOnTheScreen();
  firstPage.unmount();
  const { rerender } = render(draw(waiting));
  expect(screen.getByText('暂时连不上服务器')).toBeOnTheScreen();
  rerender(draw(failed));
  expect(screen.getByText('加载失败')).toBeOnTheScreen();
  act(() => onlineManager.setOnline(true));
});
