import { act, renderHook } from '@testing-library/react-native';
import type { CommonAudioPlayerController } from '@/audio/useCommonAudioPlayer';
import type { FollowReadingTarget } from '../followReading/followReadingRecords';
import { useCueRepetition } from './useCueRepetition';

test.each([
  { event: 'stops at its end, though the connection broke before', errorMessage: '音频加载失败', pauses: 1 },
  { event: 'is no longer alone once the learner has paused it', errorMessage: null, pauses: 0 },
])('a line that is heard alone $event', async ({ errorMessage, pauses }) => {
  jest.useFakeTimers();
  const pause = jest.fn(async () => {});
  const player = { request: 1, errorMessage: null, isPlaying: true, currentTime: 5, pause };
  const { result, rerender } = renderHook(
    (given: Partial<CommonAudioPlayerController>) =>
      useCueRepetition(given as CommonAudioPlayerController, []),
    { initialProps: { ...player, playFrom: async () => {} } },
  );
  await act(() => result.current.toggle({ startMs: 5_000, endMs: 7_000 } as FollowReadingTarget));

  rerender({ ...player, request: 2, isPlaying: false, errorMessage });
  jest.advanceTimersByTime(1_000);
  rerender({ ...player, request: 3, currentTime: 7 });
  expect(pause).toHaveBeenCalledTimes(pauses);
  jest.useRealTimers();
});
