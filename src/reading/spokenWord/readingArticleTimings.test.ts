/*
 * Follows word timings from the network to the lit word: how a fetch reports what it can't use,
 * how prefetching limits open requests, and how a playback time is matched to a word of the
 * article. The cases share one valid sidecar, with `fetch` replaced where a request is made.
 */
import { QueryClient } from '@tanstack/react-query';

import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import type { ReadingArticleTrack } from '../articlePlaybackTracks';
import { findActiveReadingArticleWord } from './findActiveReadingArticleWord';
import { prefetchReadingArticleTimings } from './readingArticleTimingQueries';
import { fetchReadingArticleTimingSidecar } from './readingArticleTimings';

const sidecar = {
  version: 1 as const,
  provider: 'azure_speech' as const,
  voice: 'ru-RU-SvetlanaNeural',
  sourceHash: 'aaaa',
  segmentIndex: 3,
  words: [{ text: 'Дом', offsetMs: 0, durationMs: 300 }],
  visemes: [{ visemeId: 2, offsetMs: 10 }],
};

beforeEach(unlockPrivacyNetworkForSession);

/**
 * A string is sent as it stands, which lets a case answer with something that isn't JSON. Each
 * call builds a new `Response`, as a body can be read only once.
 */
const answerWith = (body: unknown, status = 200) =>
  jest
    .spyOn(globalThis, 'fetch')
    .mockImplementation(
      async () => new Response(typeof body === 'string' ? body : JSON.stringify(body), { status }),
    );

// Each row spoils one thing and leaves the rest valid. The defaults fill in only for undefined, so
// the null address in the first row stays null.
test.each([
  { because: 'no address', uri: null, reason: 'missing-uri' },
  { because: 'a missing file', status: 404, reason: 'fetch-failed' },
  { because: 'a page in its place', body: '<html>', reason: 'invalid-json' },
  { because: 'another version', body: { ...sidecar, version: 2 }, reason: 'invalid-schema' },
  { because: 'a segment between two', body: { ...sidecar, segmentIndex: 1.5 }, reason: 'invalid-schema' },
  {
    because: 'a time written as text',
    body: { ...sidecar, words: [{ text: 'Дом', offsetMs: '0', durationMs: 300 }] },
    reason: 'invalid-schema',
  },
  { because: 'a list left out', body: { ...sidecar, visemes: undefined }, reason: 'invalid-schema' },
  { because: 'an older text', body: { ...sidecar, sourceHash: 'bbbb' }, reason: 'stale' },
])(
  'for $because there are no timings: $reason',
  async ({ uri = 'https://a/1.json', body, status, reason }) => {
    answerWith(body ?? sidecar, status);
    expect(await fetchReadingArticleTimingSidecar(uri, 'aaaa')).toEqual({ available: false, reason });
  },
);

test('timings are fetched ahead, six at a time', async () => {
  // Requests open now, the most that were open at once, and all that were made.
  const open = { now: 0, most: 0, all: 0 };
  jest.spyOn(globalThis, 'fetch').mockImplementation(async () => {
    open.all += 1;
    open.now += 1;
    open.most = Math.max(open.most, open.now);
    // Holds the request open for a turn of the event loop. Without it each call would finish
    // before the next began, and `most` would stay at 1.
    await new Promise((resolve) => setTimeout(resolve));
    open.now -= 1;
    return new Response(JSON.stringify(sidecar));
  });
  // The eighth track has no address, so seven are fetched: a window of six, then one.
  const tracks = Array.from({ length: 8 }, (_, place) => ({
    timingUri: place === 7 ? null : `https://a/${place}.json`,
    sourceHash: 'aaaa',
  })) as ReadingArticleTrack[];
  const queryClient = new QueryClient();
  await prefetchReadingArticleTimings({ queryClient, type: 'article', tracks });
  expect(open).toEqual({ now: 0, most: 6, all: 7 });
  queryClient.clear();
});

/**
 * One duration serves for all words, since the search goes by their start times alone.
 */
const say = (...words: [text: string, offsetMs: number][]) =>
  words.map(([text, offsetMs]) => ({ text, offsetMs, durationMs: 100 }));

const greeting = say(['Привет', 120], [',', 400], ['мир', 500]);

// At 450 the comma is the last entry begun, so the search steps back to «Привет». In the row at
// 300 three words have begun, so place 2 is expected and the second «дом» is taken, not the first.
// In the last row place 1 is expected; places 0 to 4 hold no «дом», so the search falls back to
// the whole text and finds it at 5.
test.each([
  { at: 0, words: greeting, sourceText: 'Привет, мир', spoken: ['Привет', 0], because: 'speech begins late' },
  {
    at: 450,
    words: greeting,
    sourceText: 'Привет, мир',
    spoken: ['Привет', 0],
    because: 'a comma is silent',
  },
  {
    at: 9000,
    words: greeting,
    sourceText: 'Привет, мир',
    spoken: ['мир', 1],
    because: 'the last word stays',
  },
  {
    at: 250,
    words: say(['В', 0], ['2024', 200]),
    sourceText: 'В 2024 году',
    spoken: undefined,
    because: 'a number is no word',
  },
  { at: 0, words: say(['елка', 0]), sourceText: 'Ёлка стоит', spoken: ['Ёлка', 0], because: 'few write ё' },
  {
    at: 300,
    words: say(['две', 0], ['тысячи', 100], ['дом', 300]),
    sourceText: 'дом да дом',
    spoken: ['дом', 2],
    because: 'the near one is meant',
  },
  {
    at: 100,
    words: say(['шесть', 0], ['дом', 100]),
    sourceText: 'и так мы все нашли дом',
    spoken: ['дом', 5],
    because: 'it stands nowhere near',
  },
])('at $at of "$sourceText" the word is $spoken: $because', ({ at, words, sourceText, spoken }) => {
  const word = findActiveReadingArticleWord({
    track: { sourceHash: 'aaaa', sourceText },
    timing: { available: true, sidecar: { ...sidecar, words } },
    currentTimeSeconds: at / 1000,
    isTrackActive: true,
  });
  // Rows without a spoken word expect null, which `word &&` passes through unchanged.
  expect(word && [word.text, word.wordIndex]).toEqual(spoken ?? null);
});
