/*
 * Carries one read-aloud attempt to the server and back. The steps build on each other: an upload
 * token is asked for the sentence and names an address, headers and object key; the audio goes to
 * that address through the file store; the submission then has to carry an object key, and its
 * assessment can be read again later by id. Apart from the upload, requests go through API clients
 * that check answers against valibot schemas and share one error class, so callers can catch a
 * single type.
 */
import * as v from 'valibot';
import { uploadBase64AsBinaryFile } from '@/platform/files/fileStore';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import {
  FollowReadingAssessment,
  type FollowReadingAssessmentSubmission,
  FollowReadingConfig,
  type FollowReadingTarget,
  FollowReadingUploadToken,
  type FollowReadingUploadTokenRequest,
} from './followReadingRecords';

/**
 * Adds no fields; a class of its own lets instanceof tell these failures from those of other API
 * clients.
 */
export class MobileFollowReadingApiError extends MobileApiError {}

const texts = {
  errorClass: MobileFollowReadingApiError,
  refusalMessage: '跟读评估请求失败，请稍后重试。',
};
const configApi = createApiClient({
  ...texts,
  noAnswerMessage: '无法加载跟读录音配置，请稍后重试。',
});
/**
 * The message is a function here because it shows the address that could not be reached, which is
 * known only per request.
 */
const assessmentApi = createApiClient({
  ...texts,
  noAnswerMessage: (url) => `无法连接跟读评估服务，请确认 API 已启动。当前请求地址：${url}`,
});

/**
 * The two fields that decide the path. The segment within the place travels in the body instead.
 */
type SentencePlace = Pick<FollowReadingTarget, 'targetType' | 'targetId'>;

const AssessmentAnswer = v.object({ assessment: FollowReadingAssessment });
const REFUSAL_EXCERPT_LENGTH = 500;

/** Guests may know it too. */
export function fetchFollowReadingConfig(signal?: AbortSignal): Promise<FollowReadingConfig> {
  return configApi.fetchJson('/follow-reading/config', {
    signal,
    schema: FollowReadingConfig,
  });
}

export function createFollowReadingUploadToken(
  accessToken: string,
  place: SentencePlace,
  request: FollowReadingUploadTokenRequest,
): Promise<FollowReadingUploadToken> {
  return assessmentApi.fetchJson(`${buildPath(place)}/upload-token`, {
    method: 'POST',
    accessToken,
    body: nameSegment(place, request),
    schema: FollowReadingUploadToken,
  });
}

/** The address is signed for exactly these headers, and knows nothing of the learner's token. */
export async function uploadFollowReadingAudio(
  { uploadUrl, uploadHeaders, objectKey }: FollowReadingUploadToken,
  audioBase64: string,
): Promise<void> {
  // Only the last part of the object key names the temporary file, so a key 'a/b/c.m4a' gives
  // 'c.m4a' and no folders.
  const { status, body } = await uploadBase64AsBinaryFile({
    url: uploadUrl,
    base64: audioBase64,
    headers: uploadHeaders,
    tempFileName: objectKey.split('/').at(-1) ?? '',
  });
  // This request bypasses the API clients, so its status has to be judged here: 204 returns, 403
  // goes on to the error.
  if (status >= 200 && status <= 299) return;
  // A body of nothing but whitespace trims to '' and selects the general message; a longer one is
  // cut so that the error text stays bounded.
  const reason = body.trim().slice(0, REFUSAL_EXCERPT_LENGTH);
  throw new MobileFollowReadingApiError(
    reason ? `录音上传失败（${status}: ${reason}）` : '录音上传失败，请重新录制。',
    { status, code: 'follow-reading-upload-failed' },
  );
}

export async function submitFollowReadingAssessment(
  accessToken: string,
  place: SentencePlace,
  submission: FollowReadingAssessmentSubmission,
): Promise<FollowReadingAssessment> {
  // The answer wraps the assessment in an object, which is unwrapped here so that callers get the
  // bare record.
  const { assessment } = await assessmentApi.fetchJson(`${buildPath(place)}/assessments`, {
    method: 'POST',
    accessToken,
    body: nameSegment(place, submission),
    schema: AssessmentAnswer,
  });
  return assessment;
}

export async function fetchFollowReadingAssessment(
  accessToken: string,
  place: SentencePlace,
  assessmentId: string,
): Promise<FollowReadingAssessment> {
  const path = `${buildPath(place)}/assessments/${encodeURIComponent(assessmentId)}`;
  const { assessment } = await assessmentApi.fetchJson(path, {
    accessToken,
    schema: AssessmentAnswer,
  });
  return assessment;
}

/**
 * The lookup is indexed by the target type, so a type added to the union without a path here fails
 * to compile. The id is encoded, so 'a/b' becomes 'a%2Fb' and stays one path segment.
 */
function buildPath({ targetType, targetId }: SentencePlace): string {
  const id = encodeURIComponent(targetId);
  const item = {
    readingArticle: `/reading/articles/${id}`,
    russianNewsArticle: `/russian-news/articles/${id}`,
    podcast: `/podcasts/${id}`,
    dailySentence: `/daily-follow-reading/sentences/${id}`,
    beginnerSentence: `/beginner-village/utterances/${id}`,
    beginnerAlphabetExample: `/beginner-village/alphabet/${id}/example`,
  }[targetType];
  return `${item}/follow-reading`;
}

/** An episode has cues in place of segments, and no hashes of their text. */
function nameSegment<Body extends { segmentIndex: number; sourceHash: string | null }>(
  { targetType }: SentencePlace,
  body: Body,
) {
  if (targetType !== 'podcast') return body;
  // For an episode, { segmentIndex: 3, sourceHash: null, byteSize: 10 } becomes { byteSize: 10,
  // cueIndex: 3 }.
  const { segmentIndex, sourceHash, ...rest } = body;
  return { ...rest, cueIndex: segmentIndex };
}
