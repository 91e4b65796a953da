/*
 * Tests the page's audio files from request to deletion, on a clock that the tests move by hand. A
 * body either comes whole or stays open and takes its bytes when told to, which lets a test place
 * each arrival exactly against the 30-second stall limit and the 5-second completion limit.
 * Several tests also count the device files, as a failed or closed download must leave none.
 */
import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { answerRequests } from '../../test/answerRequests';
import { deviceFiles, moveAsync, writeAsStringAsync } from '../../test/deviceFiles';
import { PageAudioCacheSession } from './PageAudioCacheSession';

const kilobyte = () => new Uint8Array(1_000);
/**
 * Belongs to the body created last; each new one takes it over.
 */
let sendBytes: (bytes: Uint8Array) => void;

/** An answer that announces a size and sends what the test tells it to. */
function answerBitByBit(announcedBytes: number) {
  const body = new ReadableStream<Uint8Array>({
    start: (stream) => void (sendBytes = (bytes) => stream.enqueue(bytes)),
  });
  return new Response(body, { headers: { 'content-length': String(announcedBytes) } });
}

const download = (session: PageAudioCacheSession, cacheKey = 'abc', onProgress?: (part: number) => void) =>
  session.download({ cacheKey, sourceUri: 'https://store/a.M4A?v=1', onProgress });

/**
 * Handles the rejection at once and hands it on as a value, since the clock moves on before a test
 * looks at the outcome.
 */
const failureOf = (work: Promise<unknown>) => work.catch((failure: unknown) => failure);

beforeEach(() => {
  // The bodies of answers need the others.
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] });
  deviceFiles.clear();
  unlockPrivacyNetworkForSession();
});

test('a file is fetched once for all who want it, and is gone when the page closes', async () => {
  const requests = answerRequests(() => new Response('audio'));
  const session = new PageAudioCacheSession();

  const [file, same] = await Promise.all([download(session), download(session)]);
  expect(file).toMatch(/^file:\/\/\/cache\/learning-audio\/session-[\w-]+\/audio-375fut\.m4a$/);
  expect([same, await download(session)]).toEqual([file, file]);
  expect(requests).toHaveLength(1);
  expect(String(deviceFiles.get(file))).toBe('audio');

  await session.dispose();
  expect(deviceFiles.size).toBe(0);
  await expect(download(session)).rejects.toThrow('audio-cache-session-disposed');
});

test('a refused file leaves nothing, and the next call asks again', async () => {
  const answers = [new Response('gone', { status: 404 }), new Response('audio')];
  answerRequests(() => answers.shift()!);
  const session = new PageAudioCacheSession();

  await expect(download(session)).rejects.toMatchObject({
    status: 404,
    message: 'audio-download-failed-404',
  });
  expect(deviceFiles.size).toBe(0);
  await expect(download(session)).resolves.toMatch(/^file:/);
});

test('a download may take long while bytes arrive, but not stand still', async () => {
  answerRequests(() => answerBitByBit(4_000));
  const progress: number[] = [];
  const outcome = failureOf(download(new PageAudioCacheSession(), 'abc', (part) => progress.push(part)));

  // The three rounds take 87 seconds, well beyond the stall limit, but each arrival starts the 30
  // seconds again. After the third, the limit is reached at 30,000 ms and not at 29,999.
  for (let sent = 0; sent < 3; sent += 1) {
    await jest.advanceTimersByTimeAsync(29_000);
    sendBytes(kilobyte());
  }
  await jest.advanceTimersByTimeAsync(29_999);
  expect(progress).toEqual([0.25, 0.5, 0.75]);
  expect([...deviceFiles.keys()]).toHaveLength(1);

  await jest.advanceTimersByTimeAsync(1);
  await expect(outcome).resolves.toMatchObject({ message: 'audio-download-timeout', phase: 'stalled' });
  expect(deviceFiles.size).toBe(0);
});

test('a file that waits for its turn is not given up while others arrive', async () => {
  answerRequests(({ url }) => (url.endsWith('/waiting.mp3') ? new Promise(() => {}) : answerBitByBit(4_000)));
  const session = new PageAudioCacheSession();
  const outcome = failureOf(session.download({ cacheKey: 'next', sourceUri: 'https://store/waiting.mp3' }));
  let isOver = false;
  void outcome.then(() => (isOver = true));
  void failureOf(download(session));

  // The waiting file's timer fires at 30 seconds, sees that the other file got bytes at 20, and
  // waits the remaining 20. So it is still running at 49 seconds and fails at 50.
  await jest.advanceTimersByTimeAsync(20_000);
  sendBytes(kilobyte());
  await jest.advanceTimersByTimeAsync(29_000);
  expect(isOver).toBe(false);
  await jest.advanceTimersByTimeAsync(1_000);
  await expect(outcome).resolves.toMatchObject({ phase: 'stalled' });
});

test('after its last byte a download must soon be finished', async () => {
  answerRequests(() => answerBitByBit(1_000));
  const outcome = failureOf(download(new PageAudioCacheSession()));
  // Lets the request reach its open body, so that sendBytes belongs to this answer.
  await jest.advanceTimersByTimeAsync(0);
  // All 1,000 announced bytes arrive, but the body is never closed, so the shorter limit applies.
  sendBytes(kilobyte());
  await jest.advanceTimersByTimeAsync(5_000);
  await expect(outcome).resolves.toMatchObject({ phase: 'completion' });
});

test('a file that is shorter than announced is no file', async () => {
  answerRequests(() => new Response(new Uint8Array(900), { headers: { 'content-length': '1000' } }));
  await expect(download(new PageAudioCacheSession())).rejects.toMatchObject({
    expectedBytes: 1_000,
    actualBytes: 900,
  });
});

test('a phone without room for a file plays it from its own address', async () => {
  answerRequests(() => new Response('audio'));
  for (const write of [moveAsync, writeAsStringAsync]) write.mockRejectedValueOnce(new Error('ENOSPC'));
  // The session falls back to the source address only when isStorageFull confirms the lack of
  // room, and not after a refused status.
  await expect(download(new PageAudioCacheSession())).resolves.toBe('https://store/a.M4A?v=1');
});

test('closing the page ends its downloads before it deletes their directory', async () => {
  answerRequests(() => answerBitByBit(1_000));
  const session = new PageAudioCacheSession();
  const outcomes = [failureOf(download(session, 'one')), failureOf(download(session, 'two'))];
  await jest.advanceTimersByTimeAsync(0);
  expect(deviceFiles.size).toBe(2);

  await session.dispose();
  // The abort surfaces as the session's own error, because fetchFile checks for closing again
  // after it has deleted the file.
  expect((await Promise.all(outcomes)).map(String)).toEqual([
    'Error: audio-cache-session-disposed',
    'Error: audio-cache-session-disposed',
  ]);
  expect(deviceFiles.size).toBe(0);
  // A watchdog left running would show up here.
  expect(jest.getTimerCount()).toBe(0);
});
