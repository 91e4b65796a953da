/*
 * Checks what happens after a track fails: whether it is played again, and when it is left alone.
 * Each case starts with `failOnce`, which plays and breaks the track, then answers the pending
 * request through `refresh`. The address on the device's player shows whether a retry took place.
 */
import { act, renderRouter, waitFor } from 'expo-router/testing-library';
import { useEffect } from 'react';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import type { CommonAudioPlayerController } from '@/audio/useCommonAudioPlayer';
import { appRouter, AppStack } from '@/platform/router';
import { emitServerHealthy } from '@/session/eventChannels';
import { store } from '@/session/sessionStore';
import { devicePlayers } from '../../../test/deviceSound';
import { leaveApplication } from '../../../test/leaveApplication';
import { useLearningPlayer } from './useLearningPlayer';

const tracks = [{ id: 'a', kind: 'audio' as const, title: 'a', sourceUri: 'file:///a.mp3', sourceHash: 'a' }];

let player: CommonAudioPlayerController;
/**
 * Replaced at each request, so it answers the latest one; until it is called, that request stays
 * open.
 */
let finishRefresh: (answer?: { error: unknown }) => void;

function Episode() {
  const controller = useLearningPlayer({ tracks }, () => new Promise((resolve) => (finishRefresh = resolve)));
  // Runs after each drawing, so the tests hold the current controller and not the first.
  useEffect(() => void (player = controller));
  return null;
}

/** Plays a track that fails, and gives the phone's player. */
async function failOnce() {
  devicePlayers.length = 0;
  const _layout = () => (
    <Provider store={store}>
      <AppStack />
    </Provider>
  );
  renderRouter({ _layout, index: Episode, next: () => <Text>下一页</Text> });
  // The retry runs in a timeout and `refresh` waits for one, so both need real time.
  jest.useRealTimers();
  act(() => void player.play());
  await waitFor(() => expect(devicePlayers[0]!.uri).toBe('file:///a.mp3'));
  act(() => devicePlayers[0]!.break());
  const [device] = devicePlayers;
  // Cleared by hand: an address found here later was set by the retry and is not left from the
  // first play.
  device!.uri = '';
  return device!;
}

const refresh = (answer?: { error: unknown }) =>
  act(async () => {
    finishRefresh(answer);
    // Leaves the hook time for its own timeout. Without the wait, the checks that nothing was
    // played would pass too early.
    await new Promise((resolve) => setTimeout(resolve, 50));
  });

test('a track that failed is tried again with its fresh address', async () => {
  const device = await failOnce();
  await refresh();
  await waitFor(() => expect(device.uri).toBe('file:///a.mp3'));
});

// One error carries status 0 and the other no status at all; both have to count as a broken
// connection.
test.each([{ error: { status: 0 } }, { error: new TypeError('Network request failed') }])(
  'a track whose connection broke goes on as soon as the server answers ($error)',
  async ({ error }) => {
    const device = await failOnce();
    await refresh({ error });
    expect(device.uri).toBe('');
    // Makes the hook ask again, which sets a new `finishRefresh` for the next line to answer.
    act(emitServerHealthy);
    await refresh();
    await waitFor(() => expect(device.uri).toBe('file:///a.mp3'));
  },
);

test.each([
  { meanwhile: 'another page lies over it', happen: () => appRouter.push('/next') },
  { meanwhile: 'the learner has paused it for something else', happen: () => void player.pause() },
  { meanwhile: 'the learner has left the application', happen: leaveApplication },
])('it is left to the learner when $meanwhile', async ({ happen }) => {
  const device = await failOnce();
  // Comes between the failure and the answer, so the fresh item arrives when the retry is no
  // longer wanted.
  act(happen);
  await refresh();
  expect(device.uri).toBe('');
  expect(player.status).toBe('error');
});
