import type { ReadingRichTextDocument, ReadingTranslationSegment } from '@/contracts';

/** What the detail page opens. */
export type LearningDetailType = 'article' | 'russianNews' | 'podcast';
export type ArticleType = Exclude<LearningDetailType, 'podcast'>;

/** An article as lists show it. */
export type ReadingArticle = {
  id: string;
  title: string;
  /** In Chinese. Null in the phone's own history, like all that an article hasn't. */
  summary?: string | null;
  plainTextPreview: string;
  publishedAt: string;
  wordCount?: number;
  /** Its level and its topics. */
  tags?: string[];
};

/** What one article or news item brings in addition. */
type ArticleContent = {
  contentJson: ReadingRichTextDocument;
  audioSegments: ArticleAudioSegment[];
  translationSegments: ReadingTranslationSegment[];
};

/** The speech of one segment. The title is segment 0. */
export type ArticleAudioSegment = {
  segmentIndex: number;
  /** Only what is "completed" can be heard. */
  status: string;
  playbackUrl?: string;
  /** When each word is spoken. */
  timingUrl?: string;
  /** Of the text that was spoken: an article may have changed since. */
  sourceHash: string;
  synthesizedAt?: string;
  durationMs?: number;
};

export type ReadingArticleDetail = ReadingArticle & ArticleContent;

export type RussianNewsArticle = ReadingArticle & {
  titleTranslation?: string | null;
  sourceSite?: string | null;
  sourceAuthor?: string | null;
  sourcePublishedAt?: string | null;
};

export type RussianNewsArticleDetail = RussianNewsArticle &
  ArticleContent & {
    /** Whatever isn't "sentence" is read line by line. */
    segmentationMode?: string;
  };

/** An episode as lists show it. */
export type Podcast = {
  id: string;
  title: string;
  chineseTitle: string;
  durationMs: number;
  /** How many study words it has. */
  selectedVocabularyCount?: number;
  createdAt: string;
  updatedAt: string;
};

export type PodcastDetail = Podcast & {
  audioPlaybackUrl: string;
  /** By their start. */
  subtitleCues: PodcastSubtitleCue[];
  vocabularyItems: PodcastVocabularyItem[];
};

export type PodcastSubtitleCue = {
  /** The cue's number in the episode. */
  index: number;
  /** In milliseconds, but for episodes whose cues come in seconds. */
  startMs: number;
  endMs: number;
  /** May still hold what a subtitle file has beside the text. */
  russianText: string;
  chineseText?: string;
};

export type PodcastVocabularyItem = { id: string; word: string; definitionPreview?: string };

/** An item of a favourites list. */
export type Saved<Item> = Item & { savedAt: string };
export type FavoriteReadingArticle = Saved<ReadingArticle>;
export type FavoriteRussianNewsArticle = Saved<RussianNewsArticle>;
export type FavoritePodcast = Saved<Podcast>;

export type FavoriteStatus = { saved: boolean };
