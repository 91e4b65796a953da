import {
  executeAudioPlaybackRequest,
  waitForFreshLoadedAudioStatus,
  type AudioPlaybackRequest,
} from './executeAudioPlaybackRequest';

const track = { id: '1', kind: 'audio', title: 'Урок 1', sourceUri: 'https://store/1.mp3' } as const;

/** Runs a request and writes down what it did to the player. */
async function run(options: Partial<AudioPlaybackRequest> = {}) {
  const steps: string[] = [];
  const start = executeAudioPlaybackRequest({
    track,
    adapter: {
      configure: () => void steps.push('configure'),
      replace: () => void steps.push('replace'),
      setRate: (rate) => void steps.push(`rate ${rate}`),
      seekTo: async (seconds) => void steps.push(`seek ${seconds}`),
      play: () => void steps.push('play'),
    },
    status: { isLoaded: true, didJustFinish: false },
    isCurrent: () => true,
    rate: 1,
    resolveSource: ({ sourceUri }) => sourceUri,
    waitUntilReady: async () => true,
    ...options,
  });
  const outcome = await start.catch(({ message }: Error) => message);
  return { outcome, steps: steps.join(', ') };
}

const held = { currentSourceUri: track.sourceUri };

test.each([
  { from: 'another source', options: {}, steps: 'configure, replace, rate 1, play' },
  { from: 'a pause', options: held, steps: 'configure, rate 1, play' },
  {
    from: 'its end',
    options: { ...held, status: { isLoaded: true, didJustFinish: true } },
    steps: 'configure, rate 1, seek 0, play',
  },
  {
    from: 'a given place',
    options: { ...held, startAtSeconds: -2 },
    steps: 'configure, rate 1, seek 0, play',
  },
])('a track starts from $from', async ({ options, steps }) => {
  await expect(run(options)).resolves.toEqual({
    steps,
    outcome: { started: true, sourceUri: track.sourceUri },
  });
});

test('a request that is overtaken while its source is found never touches the player', async () => {
  let isCurrent = true;
  const resolveSource = async () => {
    isCurrent = false;
    return 'file:///1.mp3';
  };
  await expect(run({ resolveSource, isCurrent: () => isCurrent })).resolves.toEqual({
    steps: 'configure',
    outcome: { started: false },
  });
});

test('a start that takes too long fails', async () => {
  jest.useFakeTimers();
  const slow = run({ resolveSource: () => new Promise(() => {}) });
  await jest.advanceTimersByTimeAsync(15_000);
  await expect(slow).resolves.toMatchObject({ outcome: '音频加载超时，请重试。' });
});

test.each([
  { event: 'has loaded', change: { isLoaded: true }, outcome: true },
  { event: 'has failed', change: { error: '坏了' }, outcome: '坏了' },
  { event: 'is no longer wanted', change: { isCurrent: false }, outcome: false },
])('waiting for a source that $event ends with $outcome', async ({ change, outcome }) => {
  const now = { isCurrent: true, isLoaded: false, error: null as string | null };
  let report = () => {};
  const waiting = waitForFreshLoadedAudioStatus({
    isCurrent: () => now.isCurrent,
    readStatus: () => now,
    subscribe: (onChange) => {
      report = onChange;
      return () => {};
    },
  });
  report();
  Object.assign(now, change);
  report();
  await expect(waiting.catch(({ message }: Error) => message)).resolves.toBe(outcome);
});
