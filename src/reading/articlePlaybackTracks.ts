/*
 * Turns an article and its recorded speech into audio tracks. The text is cut into segments, each
 * is matched by index with a completed recording, and the match holds only if both have the same
 * source hash. The addresses then get a version against old copies, and the token goes along only
 * where `keepTokenWithinApi` lets it. `buildArticleTracks` is the entry for a loaded article and
 * prepares the input of `buildArticlePlaybackTracks`.
 */
import type { CommonAudioFileTrack } from '@/audio/commonAudioTracks';
import {
  extractReadingArticleSourceSegments,
  extractRussianNewsSourceSegments,
  type ReadingRichTextDocument,
  type ReadingSourceSegment,
} from '@/contracts';
import type { AskerToken } from '@/session/asker';
import { keepTokenWithinApi } from '@/session/keepTokenWithinApi';
import type { ReadingSegmentation } from './readingPlaybackBlocks';
import type { ArticleAudioSegment, ArticleType, RussianNewsArticleDetail } from './readingRecords';

export type ReadingArticlePlaybackInput = {
  articleId: string;
  title: string;
  content: ReadingRichTextDocument;
  audioSegments?: ArticleAudioSegment[];
  segmentation?: ReadingSegmentation;
  /** With the learner's token, for audio that the learning server itself sends. */
  requestHeaders?: Record<string, string>;
};

export type ReadingArticleTrack = CommonAudioFileTrack &
  Pick<ReadingSourceSegment, 'segmentIndex' | 'sourceText' | 'sourceHash'> & {
    /**
     * Null when the recording has no timing; then there are no headers for it either.
     */
    timingUri: string | null;
    timingRequestHeaders?: Record<string, string>;
  };

const SUBTITLE_LENGTH = 48;

/** News is the same for everybody: its audio is fetched without a token. */
export function buildArticleTracks(
  type: ArticleType,
  article: RussianNewsArticleDetail,
  accessToken: AskerToken,
): ReadingArticleTrack[] {
  return buildArticlePlaybackTracks({
    articleId: article.id,
    title: article.title,
    content: article.contentJson,
    audioSegments: article.audioSegments,
    segmentation: getArticleSegmentation(type, article),
    requestHeaders:
      type === 'article' && accessToken ? { Authorization: `Bearer ${accessToken}` } : undefined,
  });
}

export function getArticleSegmentation(
  type: ArticleType,
  { segmentationMode }: RussianNewsArticleDetail,
): ReadingSegmentation {
  // The mode counts for news alone: an article is cut by paragraph whatever its record says.
  return type === 'russianNews' && segmentationMode === 'sentence' ? 'sentence' : 'paragraph';
}

/** One track for each part of the article whose speech belongs to its present text. */
export function buildArticlePlaybackTracks({
  articleId,
  title,
  content,
  audioSegments = [],
  segmentation = 'paragraph',
  requestHeaders,
}: ReadingArticlePlaybackInput): ReadingArticleTrack[] {
  // The text must be cut as it was when the speech was made: otherwise indexes and hashes would
  // not match, and parts would fall silent.
  const extract =
    segmentation === 'sentence' ? extractRussianNewsSourceSegments : extractReadingArticleSourceSegments;
  const segments = extract({ title, contentJson: content });
  // Names are given before silent segments drop out, so that a number tells the place in the text
  // and not in the list of tracks.
  const titles = nameSegments(segments, segmentation);
  // Should two completed recordings share an index, the later one in the list wins.
  const audible = new Map(
    audioSegments
      .filter(({ status, playbackUrl }) => status === 'completed' && playbackUrl)
      .map((audio) => [audio.segmentIndex, audio]),
  );

  return segments.flatMap(({ blockType, segmentIndex, sourceText, sourceHash }, place) => {
    const audio = audible.get(segmentIndex);
    // An empty array makes `flatMap` leave the segment out. A differing hash means that the
    // recording speaks another text than the one now shown.
    if (!audio?.playbackUrl || audio.sourceHash !== sourceHash) return [];
    const sourceUri = withAudioCacheVersion(audio.playbackUrl, audio);
    const timingUri = audio.timingUrl ? withAudioCacheVersion(audio.timingUrl, audio) : null;
    // The duration is in whole seconds and at least 1, so 400 ms gives 1. One that is missing or 0
    // stays undefined instead of passing for a real length.
    return {
      id: blockType === 'title' ? `${articleId}:title` : `${articleId}:section:${segmentIndex}`,
      kind: 'audio',
      title: titles[place] ?? '',
      subtitle: sourceText.slice(0, SUBTITLE_LENGTH),
      sourceUri,
      requestHeaders: keepTokenWithinApi(sourceUri, requestHeaders),
      downloadFirst: true,
      durationSeconds: audio.durationMs ? Math.max(1, Math.round(audio.durationMs / 1000)) : undefined,
      segmentIndex,
      sourceText,
      sourceHash,
      timingUri,
      timingRequestHeaders: timingUri ? keepTokenWithinApi(timingUri, requestHeaders) : undefined,
    };
  });
}

const BLOCK_NAMES = { heading: '小标题', blockquote: '引用', listItem: '列表', paragraph: '段落' };

/** Sentences are numbered through the whole text, other segments within their kind. */
function nameSegments(segments: ReadingSourceSegment[], segmentation: ReadingSegmentation): string[] {
  // Counted afresh for each article. A heading between two paragraphs does not disturb their
  // numbers: 段落 1, 小标题 1, 段落 2.
  const counts = { heading: 0, blockquote: 0, listItem: 0, paragraph: 0 };
  return segments.map(({ blockType, segmentIndex }) => {
    if (blockType === 'title') return '标题';
    // The title takes index 0, so the first sentence is number 1.
    if (segmentation === 'sentence') return `句子 ${segmentIndex}`;
    counts[blockType] += 1;
    return `${BLOCK_NAMES[blockType]} ${counts[blockType]}`;
  });
}

/** Speech made anew gets an address of its own, so that no old copy is played for it. */
function withAudioCacheVersion(url: string, audio: ArticleAudioSegment): string {
  // `||` also passes over an empty time of synthesis and falls back on the hash.
  const version = audio.synthesizedAt || audio.sourceHash;
  if (!version) return url;
  let address: URL;
  try {
    address = new URL(url);
  } catch {
    // `new URL` throws on a relative address, so the version is attached by hand: `/a.mp3` becomes
    // `/a.mp3?v=…`, and `/a.mp3?x=1` becomes `/a.mp3?x=1&v=…`.
    return `${url}${url.includes('?') ? '&' : '?'}v=${encodeURIComponent(version)}`;
  }
  if (isSigned(address.searchParams)) return url;
  // `set` replaces a `v` that is already there, so the address never carries two versions.
  address.searchParams.set('v', version);
  return address.href;
}

/** Object storage refuses a signed address that was changed. */
function isSigned(query: URLSearchParams): boolean {
  // The wrapper passes on the name alone: `some` and `every` also hand over an index, which
  // `URLSearchParams.has` may take for a value to match.
  const has = (name: string) => query.has(name);
  // One signature parameter is proof enough; `OSSAccessKeyId` and `Expires` count only together.
  return (
    ['Signature', 'X-Amz-Signature', 'x-oss-signature'].some(has) || ['OSSAccessKeyId', 'Expires'].every(has)
  );
}
