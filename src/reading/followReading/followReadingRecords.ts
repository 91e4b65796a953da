import * as v from 'valibot';
import { maybe, textsByName } from '@/session/answers';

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

export type FollowReadingConfig = v.InferOutput<typeof FollowReadingConfig>;
export const FollowReadingConfig = v.object({ enabled: v.boolean(), maxRecordingMs: maybe(v.number()) });

export type FollowReadingUploadTokenRequest = {
  segmentIndex: number;
  sourceHash: string | null;
  mimeType: string;
  byteSize: number;
  durationMs: number;
  requestId: string;
};

export type FollowReadingUploadToken = v.InferOutput<typeof FollowReadingUploadToken>;
export const FollowReadingUploadToken = v.object({
  uploadUrl: v.string(),
  uploadHeaders: textsByName,
  objectKey: v.string(),
});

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

export type FollowReadingAssessment = v.InferOutput<typeof FollowReadingAssessment>;
export const FollowReadingAssessment = v.object({
  id: v.string(),
  /** "completed", "failed" or "processing"; anything else waits in the queue. */
  status: v.string(),
  pronScore: maybe(v.number()),
  accuracyScore: maybe(v.number()),
  completenessScore: maybe(v.number()),
  fluencyScore: maybe(v.number()),
  feedback: maybe(v.string()),
  errorMessage: maybe(v.string()),
});
