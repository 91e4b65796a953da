import { getPageAudioFocus, getPageAudioGateProgress } from './pageAudioWindows';

test.each([
  { index: 8, current: 8, count: 10, focus: { priority: 'current', prefetchOrder: 0 } },
  { index: 3, current: 8, count: 10, focus: { priority: 'next', prefetchOrder: 5 } },
  { index: 7, current: 8, count: 10, focus: { priority: 'page', prefetchOrder: 9 } },
  { index: 12, current: 2, count: 10, focus: { priority: 'page', prefetchOrder: 7 } },
  { index: 3, current: 0, count: 0, focus: { priority: 'page', prefetchOrder: 3 } },
])('from $current of $count, item $index is $focus', ({ index, current, count, focus }) => {
  expect(getPageAudioFocus(index, current, count)).toEqual(focus);
});

test('one file shows its download, several show how many have arrived', () => {
  const summary = { failed: 0, status: 'loading' } as const;
  const states = [{ status: 'downloading', downloadProgress: 0.42 } as const];
  expect(getPageAudioGateProgress({ ...summary, total: 1, ready: 0 }, states)).toBe(0.42);
  expect(getPageAudioGateProgress({ ...summary, total: 4, ready: 1 }, [...states, ...states])).toBe(0.25);
});
