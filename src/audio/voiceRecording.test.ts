import * as fileStore from '@/platform/files/fileStore';
import type { FileInfo } from '@/platform/files/fileStore.types';
import { createAudioRecordingLifecycleCoordinator } from './audioRecordingLifecycle';
import { createRecordingDragCancelController } from './recordingDragCancel';
import { readStableVoiceRecordingFile } from './voiceRecordingFile';

jest.mock('@/platform/files/fileStore');
const { getFileInfo, readFileAsBase64 } = jest.mocked(fileStore);

describe('reading a recording', () => {
  beforeEach(() => jest.useFakeTimers());
  afterEach(() => jest.useRealTimers());

  const ofSize = (size?: number): FileInfo => ({ exists: true, size });

  test.each([
    { file: 'grows for a while', looks: [ofSize(10), ofSize(20), ofSize(20), ofSize(20)], reads: 1 },
    { file: 'grows while it is read', looks: [ofSize(10), ofSize(10), ofSize(20), ofSize(20)], reads: 2 },
    { file: 'has no size', looks: [{ exists: false }, ofSize(), ofSize(), ofSize()], reads: 1 },
  ])('a file that $file is read when nothing more is written', async ({ looks, reads }) => {
    let look = 0;
    getFileInfo.mockImplementation(async () => looks[Math.min(look++, looks.length - 1)]!);
    readFileAsBase64.mockReset().mockResolvedValue('AAAA');
    const reading = readStableVoiceRecordingFile('file:///voice.m4a');
    await jest.advanceTimersByTimeAsync(2_000);
    await expect(reading).resolves.toMatchObject({ audioBase64: 'AAAA', size: looks.at(-1)!.size });
    expect(readFileAsBase64).toHaveBeenCalledTimes(reads);
  });

  test('a file that stays empty is given up after some seconds', async () => {
    getFileInfo.mockResolvedValue(ofSize(0));
    const reading = readStableVoiceRecordingFile('file:///voice.m4a').catch(({ message }: Error) => message);
    await jest.advanceTimersByTimeAsync(3_360);
    await expect(reading).resolves.toBe('录音文件还没有准备好，请重新录音。');
  });
});

test('nothing plays from the press until the recording has ended, also when the next one was asked for', async () => {
  const { startRecording, finishRecording, runPlayback } = createAudioRecordingLifecycleCoordinator();
  const done = async () => {};
  const play = () => runPlayback(() => true, done);
  const start = () =>
    startRecording({ stopPlayback: done, configureRecording: done, startRecorder: async () => true });

  const queuedBefore = play();
  await start();
  await expect(queuedBefore).resolves.toBe(false);

  const finishing = finishRecording({
    stopRecorder: () => Promise.reject(new Error('gone')),
    configurePlayback: done,
  });
  const next = start();
  await expect(finishing).rejects.toThrow('gone');
  await next;
  await expect(play()).resolves.toBe(false);

  await finishRecording({ stopRecorder: done, configurePlayback: done });
  await expect(play()).resolves.toBe(true);
});

test('a finger that has gone up far enough withdraws the recording, unless it comes back', () => {
  const told: boolean[] = [];
  const drag = createRecordingDragCancelController({
    enabled: true,
    onCancelIntentChange: (isCancelling) => told.push(isCancelling),
  });
  const hold = (...path: number[]) => {
    drag.start(600);
    path.forEach(drag.move);
    return drag.release();
  };
  expect([hold(545), hold(544, 540), hold(544, 560)]).toEqual(['send', 'cancel', 'send']);
  expect(told).toEqual([true, false, true, false]);
});
