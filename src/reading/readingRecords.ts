import * as v from 'valibot';
import { readRichTextDocument, type ReadingRichTextDocument, ReadingTranslationSegment } from '@/contracts';
import { identifier, listOf, listOrEmpty, maybe, numberOrZero, textOrEmpty } from '@/session/answers';

/** What the detail page opens. */
export type LearningDetailType = 'article' | 'russianNews' | 'podcast';
export type ArticleType = Exclude<LearningDetailType, 'podcast'>;

/** Null in the phone's own history. */
const textOrNone = maybe(v.nullable(v.string()));

/** An article as lists show it. */
export type ReadingArticle = v.InferOutput<typeof ReadingArticle>;
export const ReadingArticle = v.object({
  id: v.string(),
  title: v.string(),
  /** In Chinese. */
  summary: textOrNone,
  plainTextPreview: textOrEmpty,
  publishedAt: textOrEmpty,
  wordCount: maybe(v.number()),
  /** Its level and its topics. */
  tags: maybe(listOf(v.string())),
});

/** The speech of one segment. The title is segment 0. */
export type ArticleAudioSegment = v.InferOutput<typeof ArticleAudioSegment>;
export const ArticleAudioSegment = v.object({
  segmentIndex: v.number(),
  /** Only what is "completed" can be heard. */
  status: v.string(),
  playbackUrl: maybe(v.string()),
  /** When each word is spoken. */
  timingUrl: maybe(v.string()),
  /** Of the text that was spoken: an article may have changed since. */
  sourceHash: v.string(),
  synthesizedAt: maybe(v.string()),
  durationMs: maybe(v.number()),
});

export type ReadingArticleDetail = v.InferOutput<typeof ReadingArticleDetail>;
export const ReadingArticleDetail = v.object({
  ...ReadingArticle.entries,
  contentJson: v.pipe(
    v.unknown(),
    v.transform(readRichTextDocument),
    v.custom<ReadingRichTextDocument>((document) => document !== undefined),
  ),
  audioSegments: listOrEmpty(ArticleAudioSegment),
  translationSegments: listOrEmpty(ReadingTranslationSegment),
});

export type RussianNewsArticle = v.InferOutput<typeof RussianNewsArticle>;
export const RussianNewsArticle = v.object({
  ...ReadingArticle.entries,
  titleTranslation: textOrNone,
  sourceSite: textOrNone,
  sourceAuthor: textOrNone,
  sourcePublishedAt: textOrNone,
});

export type RussianNewsArticleDetail = v.InferOutput<typeof RussianNewsArticleDetail>;
export const RussianNewsArticleDetail = v.object({
  ...RussianNewsArticle.entries,
  ...ReadingArticleDetail.entries,
  /** Whatever isn't "sentence" is read line by line. */
  segmentationMode: maybe(v.string()),
});

/** An episode as lists show it. */
export type Podcast = v.InferOutput<typeof Podcast>;
export const Podcast = v.object({
  id: v.string(),
  title: v.string(),
  chineseTitle: textOrEmpty,
  durationMs: numberOrZero,
  /** How many study words it has. */
  selectedVocabularyCount: maybe(v.number()),
  createdAt: textOrEmpty,
  updatedAt: textOrEmpty,
});

export type PodcastSubtitleCue = v.InferOutput<typeof PodcastSubtitleCue>;
export const PodcastSubtitleCue = v.object({
  /** The cue's number in the episode. */
  index: v.number(),
  /** In milliseconds, but for episodes whose cues come in seconds. */
  startMs: v.number(),
  endMs: v.number(),
  /** May still hold what a subtitle file has beside the text. */
  russianText: v.string(),
  chineseText: maybe(v.string()),
});

export type PodcastVocabularyItem = v.InferOutput<typeof PodcastVocabularyItem>;
export const PodcastVocabularyItem = v.object({
  id: identifier,
  word: v.string(),
  definitionPreview: maybe(v.string()),
});

export type PodcastDetail = v.InferOutput<typeof PodcastDetail>;
export const PodcastDetail = v.object({
  ...Podcast.entries,
  audioPlaybackUrl: v.string(),
  /** By their start. */
  subtitleCues: listOrEmpty(PodcastSubtitleCue),
  vocabularyItems: listOrEmpty(PodcastVocabularyItem),
});

const saved = { savedAt: textOrEmpty };
/** An item of a favourites list. */
export type Saved<Item> = Item & { savedAt: string };

export type FavoriteReadingArticle = v.InferOutput<typeof FavoriteReadingArticle>;
export const FavoriteReadingArticle = v.object({ ...ReadingArticle.entries, ...saved });
export type FavoriteRussianNewsArticle = v.InferOutput<typeof FavoriteRussianNewsArticle>;
export const FavoriteRussianNewsArticle = v.object({ ...RussianNewsArticle.entries, ...saved });
export type FavoritePodcast = v.InferOutput<typeof FavoritePodcast>;
export const FavoritePodcast = v.object({ ...Podcast.entries, ...saved });

export type FavoriteStatus = v.InferOutput<typeof FavoriteStatus>;
export const FavoriteStatus = v.object({ saved: v.boolean() });
