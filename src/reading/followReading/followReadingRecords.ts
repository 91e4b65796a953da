export type FollowReadingTargetType =
  | 'readingArticle'
  | 'russianNewsArticle'
  | 'podcast'
  | 'dailySentence'
  | 'beginnerSentence'
  | 'beginnerAlphabetExample';

/** A sentence that the learner reads aloud after its speaker. */
export type FollowReadingTarget = {
  /** The page's own key. */
  id: string;
  targetType: FollowReadingTargetType;
  /** The article, episode, sentence or letter, as the server knows it. */
  targetId: string;
  segmentIndex: number;
  sourceHash: string | null;
  russianText: string;
  chineseText: string | null;
  /** Where in an episode it is spoken. */
  startMs?: number;
  endMs?: number;
  /** The track of the page's player that plays the original. */
  trackId: string;
};

export type FollowReadingConfig = {
  enabled: boolean;
  maxRecordingMs?: number;
};

export type FollowReadingUploadTokenRequest = {
  segmentIndex: number;
  sourceHash: string | null;
  mimeType: string;
  byteSize: number;
  durationMs: number;
  requestId: string;
};

export type FollowReadingUploadToken = {
  uploadUrl: string;
  uploadHeaders: Record<string, string>;
  objectKey: string;
};

export type FollowReadingAssessmentSubmission = {
  segmentIndex: number;
  sourceHash: string | null;
  objectKey: string;
  audioMimeType: string;
  audioByteSize: number;
  audioDurationMs: number;
  /** The request id of the upload token. */
  idempotencyKey: string;
};

export type FollowReadingAssessment = {
  id: string;
  /** "completed", "failed" or "processing"; anything else waits in the queue. */
  status: string;
  pronScore?: number;
  accuracyScore?: number;
  completenessScore?: number;
  fluencyScore?: number;
  feedback?: string;
  errorMessage?: string;
};
