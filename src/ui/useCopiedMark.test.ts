import { act, renderHook } from '@testing-library/react-native';
import { setStringAsync } from 'expo-clipboard';
import { useCopiedMark } from './useCopiedMark';

jest.mock('expo-clipboard', () => ({ setStringAsync: jest.fn(async () => true) }));
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('a second press does not keep the mark longer', async () => {
  const { result } = renderHook(() => useCopiedMark('100001'));
  await act(async () => result.current.copy());
  await act(() => jest.advanceTimersByTimeAsync(1_500));
  await act(async () => result.current.copy());
  expect(result.current.isCopied).toBe(true);
  await act(() => jest.advanceTimersByTimeAsync(100));
  expect(result.current.isCopied).toBe(false);
});

test('a refused clipboard leaves the mark away and raises nothing', async () => {
  jest.mocked(setStringAsync).mockRejectedValueOnce(new Error('refused'));
  const { result } = renderHook(() => useCopiedMark('100001'));
  await act(async () => result.current.copy());
  expect(result.current.isCopied).toBe(false);
});
