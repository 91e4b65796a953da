/*
 * Checks that a reply player tells the start and the end of an answer once each, whether it plays
 * through or is cut short. Each test plays one answer on a simulated device, then drives that
 * device by hand and compares the order of what was told.
 */
import { createAudioRecordingLifecycleCoordinator } from '@/audio/audioRecordingLifecycle';
import { createPlatformAudioPlayer } from '@/platform/sound/audioPlayer';
import { devicePlayers } from '../../test/deviceSound';
import { leaveApplication, returnToApplication } from '../../test/leaveApplication';
import { createReplyPlayer } from './createReplyPlayer';

async function answer() {
  const speaker = createReplyPlayer(createPlatformAudioPlayer(), createAudioRecordingLifecycleCoordinator());
  const told: string[] = [];
  const callbacks = { onStart: () => told.push('start'), onEnd: () => told.push('end') };
  await speaker.play('file:///answer.mp3', 0.75, callbacks);
  return { speaker, told, device: devicePlayers.at(-1)! };
}

test('an answer sounds at its speed, and its end is told once', async () => {
  const { device, told } = await answer();
  device.sound();
  expect(device).toMatchObject({ uri: 'file:///answer.mp3', isTold: true, soundingRate: 0.75 });
  device.finish();
  device.sound();
  expect(told).toEqual(['start', 'end']);
});

// In both cases the device sounds only after the mishap, yet a start is expected before the end,
// and the late sound must add nothing.
test.each([
  { happening: 'its file is damaged', happen: () => devicePlayers.at(-1)!.break() },
  { happening: 'the learner leaves before it sounds', happen: leaveApplication },
])('an answer is over when $happening, and does not begin later', async ({ happen }) => {
  const { device, told } = await answer();
  happen();
  returnToApplication();
  device.sound();
  expect(device.isTold).toBe(false);
  expect(told).toEqual(['start', 'end']);
});
