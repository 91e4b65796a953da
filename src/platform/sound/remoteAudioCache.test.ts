/*
 * Checks how a remote source is turned into a kept copy, with the test answering the requests and
 * `deviceFiles` holding what was stored. Each test starts without files and with the network
 * unlocked, so the number of requests tells a fetched copy from a reused one.
 */
import { answerRequests } from '../../../test/answerRequests';
import { deviceFiles } from '../../../test/deviceFiles';
import { lockPrivacyNetworkForSession, unlockPrivacyNetworkForSession } from '../network/privacyNetwork';
import { resolvePlatformAudioSourceForPlaybackAsync } from './remoteAudioCache';

const remote = { uri: 'https://store/lesson.mp3', downloadFirst: true, name: 'Урок 1' };
/**
 * A response body can be read only once, so each request gets a new one.
 */
const audio = () => new Response('audio');

beforeEach(() => {
  deviceFiles.clear();
  unlockPrivacyNetworkForSession();
});

test('a refused file is never kept: the next playing fetches again, the third sends nothing', async () => {
  // Two answers serve three calls: the 404 goes to the first and the audio to the second, while
  // the third must find the file.
  const answers = [new Response('not found', { status: 404 }), audio()];
  const requests = answerRequests(() => answers.shift()!);

  const first = await resolvePlatformAudioSourceForPlaybackAsync(remote);
  expect(first).toBe(remote);
  expect(deviceFiles.size).toBe(0);

  const second = await resolvePlatformAudioSourceForPlaybackAsync(remote);
  const third = await resolvePlatformAudioSourceForPlaybackAsync(remote);
  expect(second).toEqual({
    ...remote,
    uri: expect.stringMatching(/^file:\/\/\/cache\/reading-audio\/audio-/),
    downloadFirst: false,
  });
  expect(third).toEqual(second);
  expect([...deviceFiles.values()].map(String)).toEqual(['audio']);
  expect(requests).toHaveLength(2);
});

test('two players of one source share one transfer; other headers are another source', async () => {
  const requests = answerRequests(audio);

  const [one, two, other] = await Promise.all([
    resolvePlatformAudioSourceForPlaybackAsync(remote),
    resolvePlatformAudioSourceForPlaybackAsync(remote),
    resolvePlatformAudioSourceForPlaybackAsync({ ...remote, headers: { authorization: 'Bearer 1' } }),
  ]);

  expect(one).toEqual(two);
  // The headers are part of the key from which the file name is built.
  expect(other).not.toMatchObject({ uri: (one as typeof remote).uri });
  expect(requests.map((request) => request.headers.authorization)).toEqual([undefined, 'Bearer 1']);
});

test('an empty file from an earlier fault is fetched again', async () => {
  answerRequests(audio);
  await resolvePlatformAudioSourceForPlaybackAsync(remote);
  // A kept file of size 0 counts as missing, so the next call downloads over it.
  for (const file of deviceFiles.keys()) deviceFiles.set(file, Buffer.alloc(0));

  await resolvePlatformAudioSourceForPlaybackAsync(remote);

  expect([...deviceFiles.values()].map(String)).toEqual(['audio']);
});

test('before consent the source stays as it is and nothing is sent', async () => {
  const requests = answerRequests(audio);
  // The lock stops the call before it looks for a file, and the source itself comes back.
  lockPrivacyNetworkForSession();

  await expect(resolvePlatformAudioSourceForPlaybackAsync(remote)).resolves.toBe(remote);

  expect(requests).toEqual([]);
});
