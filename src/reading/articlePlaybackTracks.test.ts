/*
 * Checks which parts of an article become tracks, how these are named and timed, and which
 * addresses get a version or the token. One small article serves all tests: by paragraph it has
 * the title and two segments, by sentence the title and three.
 */
import { getReadingArticleSourceHash, type ReadingRichTextDocument } from '@/contracts';
import { getMobileApiBaseUrl } from '@/platform/network/apiBaseUrl';
import { buildArticlePlaybackTracks } from './articlePlaybackTracks';
import type { ArticleAudioSegment } from './readingRecords';

const paragraph = (text: string) => ({
  type: 'paragraph' as const,
  content: [{ type: 'text' as const, text }],
});
const content: ReadingRichTextDocument = {
  type: 'doc',
  content: [paragraph('Идёт снег. Холодно.'), paragraph('Я дома.')],
};
/**
 * The hash is made from the text given here, so a text that differs from the article's stands for
 * outdated speech.
 */
const speech = (segmentIndex: number, text: string, more: Partial<ArticleAudioSegment> = {}) => ({
  segmentIndex,
  status: 'completed',
  playbackUrl: `${getMobileApiBaseUrl()}/audio/${segmentIndex}.mp3?x=1`,
  sourceHash: getReadingArticleSourceHash(text),
  ...more,
});
const article = { articleId: 'зима', title: 'Зима', content };

test('each part with speech of its present text is a track', () => {
  // Segment 1 was spoken as rain while the text now says snow, so it gives no track. It still
  // counts, which is why the next one is named 段落 2.
  const tracks = buildArticlePlaybackTracks({
    ...article,
    audioSegments: [
      speech(0, 'Зима', { durationMs: 400 }),
      speech(1, 'Идёт дождь.'),
      speech(2, 'Я дома.', { durationMs: 2_600, synthesizedAt: '2026-12-01' }),
    ],
  });
  // 400 ms would round to 0 and is raised to 1 second; 2600 ms rounds to 3.
  expect(tracks).toMatchObject([
    { id: 'зима:title', title: '标题', durationSeconds: 1 },
    { id: 'зима:section:2', title: '段落 2', subtitle: 'Я дома.', durationSeconds: 3, timingUri: null },
  ]);
  expect(tracks[1]?.sourceUri).toMatch(/\?x=1&v=2026-12-01$/);
});

test('sentences are tracks where speech was made by the sentence', () => {
  // The first sentence has no speech and the third is still pending, which leaves the second.
  const tracks = buildArticlePlaybackTracks({
    ...article,
    segmentation: 'sentence',
    audioSegments: [speech(2, 'Холодно.'), speech(3, 'Я дома.', { status: 'pending' })],
  });
  expect(tracks.map(({ title }) => title)).toEqual(['句子 2']);
});

test('a signed address is used as it is, and object storage never sees the token', () => {
  const requestHeaders = { Authorization: 'Bearer secret' };
  const playbackUrl = 'https://storage.example/1.mp3?X-Amz-Signature=abc';
  const [stored, served] = buildArticlePlaybackTracks({
    ...article,
    requestHeaders,
    audioSegments: [
      speech(0, 'Зима', { playbackUrl, timingUrl: 'https://storage.example/1.json' }),
      speech(2, 'Я дома.'),
    ],
  });
  // The signed address stays without a `v`, though the speech has a hash that could serve as its
  // version.
  expect(stored).toMatchObject({ sourceUri: playbackUrl, requestHeaders: undefined });
  expect(stored?.timingRequestHeaders).toBeUndefined();
  expect(served?.requestHeaders).toEqual(requestHeaders);
});
