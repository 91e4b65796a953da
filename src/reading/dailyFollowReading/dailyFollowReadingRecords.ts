import * as v from 'valibot';
import { listOf, maybe, textOrEmpty } from '@/session/answers';

export type DailyFollowReadingSentence = v.InferOutput<typeof DailyFollowReadingSentence>;
export const DailyFollowReadingSentence = v.object({
  id: v.string(),
  russianText: v.string(),
  chineseText: textOrEmpty,
  audioPlaybackUrl: textOrEmpty,
  /** Absent or 0 while nobody knows it. */
  audioDurationMs: maybe(v.number()),
  /** Of the text that is spoken. */
  sourceHash: textOrEmpty,
});

/** The first is the sentence of the day, the others are recommended beside it. */
export type DailyFollowReadingToday = v.InferOutput<typeof DailyFollowReadingToday>;
export const DailyFollowReadingToday = v.object({ items: listOf(DailyFollowReadingSentence) });

/** `dateKey` is the day that the sentence belonged to. */
export type DailyFollowReadingHistoryItem = v.InferOutput<typeof DailyFollowReadingHistoryItem>;
export const DailyFollowReadingHistoryItem = v.object({
  ...DailyFollowReadingSentence.entries,
  dateKey: textOrEmpty,
});

export type DailyFollowReadingFavoriteItem = v.InferOutput<typeof DailyFollowReadingFavoriteItem>;
export const DailyFollowReadingFavoriteItem = v.object({
  ...DailyFollowReadingSentence.entries,
  savedAt: textOrEmpty,
});

export type DailyFollowReadingFavoriteStatus = v.InferOutput<typeof DailyFollowReadingFavoriteStatus>;
export const DailyFollowReadingFavoriteStatus = v.object({ favorited: v.boolean() });
