export type DailyFollowReadingSentence = {
  id: string;
  russianText: string;
  chineseText: string;
  audioPlaybackUrl: string;
  /** Absent or 0 while nobody knows it. */
  audioDurationMs?: number;
  /** Of the text that is spoken. */
  sourceHash: string;
};

/** The first is the sentence of the day, the others are recommended beside it. */
export type DailyFollowReadingToday = { items: DailyFollowReadingSentence[] };

/** `dateKey` is the day that the sentence belonged to. */
export type DailyFollowReadingHistoryItem = DailyFollowReadingSentence & { dateKey: string };

export type DailyFollowReadingFavoriteItem = DailyFollowReadingSentence & { savedAt: string };

export type DailyFollowReadingFavoriteStatus = { favorited: boolean };
