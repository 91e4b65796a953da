import * as v from 'valibot';
import { readFileAsBase64 } from '@/platform/files/fileStore';
import { readAnswer } from '@/session/answers';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import { ImageUploadToken } from './pictureRecords';
import { mimeTypeFromUri, uploadBase64Picture } from './pictureUpload';
import { hasEnded, pollJob } from './pollJob';
import {
  RecognizeImageTextResponse,
  type TranslateImageRequest,
  TranslateImageResponse,
  type TranslateTextRequest,
  TranslateTextResponse,
  TranslationJob,
  TranslationLanguageList,
  TranslationQuota,
  TranslationResult,
} from './translationRecords';

/** Status 200 for a job that failed or brought nothing usable. */
export class MobileTranslationApiError extends MobileApiError {}

const api = createApiClient({
  errorClass: MobileTranslationApiError,
  noAnswerMessage: (url) => `无法连接翻译服务，请确认 API 已启动。当前请求地址：${url}`,
  refusalMessage: '翻译请求失败，请稍后重试。',
});

const TRANSLATION_JOB_POLL_WINDOWS = 3;
/** After the last attempt there is nothing to wait for. */
const STATUS_RETRY_DELAYS_MS = [600, 1_200, 0];

/** Some answers bring the result at once, the others name a job to wait for. */
const SubmittedJob = v.pipe(
  v.record(v.string(), v.unknown()),
  v.transform((answer): TranslationJob => {
    const job = v.parse(TranslationJob, answer);
    return { ...job, result: readAnswer(answer, TranslationResult) ?? job.result };
  }),
);

/** Guests may know them too. */
export function fetchTranslationLanguages(signal?: AbortSignal): Promise<TranslationLanguageList> {
  return api.fetchJson('/translation/languages', {
    signal,
    schema: TranslationLanguageList,
  });
}

export function fetchTranslationQuota(
  accessToken: string,
  signal?: AbortSignal,
): Promise<{ quota: TranslationQuota }> {
  return api.fetchJson('/translation/quota', {
    accessToken,
    signal,
    schema: v.object({ quota: TranslationQuota }),
  });
}

export async function translateText(
  accessToken: string,
  request: TranslateTextRequest,
): Promise<TranslateTextResponse> {
  const answer = await submitJob(accessToken, '/translation/translate', request);
  return requireResult(answer, TranslateTextResponse, '翻译任务返回异常。');
}

export async function translateImageBase64(
  accessToken: string,
  base64: string,
  options: TranslateImageRequest,
): Promise<TranslateImageResponse> {
  const answer = await submitImageJob(accessToken, '/translation/image-translate', base64, options);
  return requireResult(answer, TranslateImageResponse, '拍照翻译任务返回异常。');
}

export async function recognizeImageTextBase64(
  accessToken: string,
  base64: string,
  options: TranslateImageRequest,
): Promise<RecognizeImageTextResponse> {
  const answer = await submitImageJob(accessToken, '/translation/image-recognize', base64, options);
  return requireResult(answer, RecognizeImageTextResponse, '图片文字识别任务返回异常。');
}

export async function translateImageFromUri(
  accessToken: string,
  fileUri: string,
  options: TranslateImageRequest,
): Promise<TranslateImageResponse> {
  return translateImageBase64(accessToken, await readFileAsBase64(fileUri), nameType(fileUri, options));
}

export async function recognizeImageTextFromUri(
  accessToken: string,
  fileUri: string,
  options: TranslateImageRequest,
): Promise<RecognizeImageTextResponse> {
  return recognizeImageTextBase64(accessToken, await readFileAsBase64(fileUri), nameType(fileUri, options));
}

function nameType(fileUri: string, options: TranslateImageRequest): TranslateImageRequest {
  return { ...options, imageMimeType: options.imageMimeType ?? mimeTypeFromUri(fileUri) };
}

async function submitImageJob(
  accessToken: string,
  path: string,
  base64: string,
  options: TranslateImageRequest,
): Promise<unknown> {
  const image = await uploadBase64Picture(
    {
      requestToken: (body) =>
        api.fetchJson('/translation/image-upload-token', {
          method: 'POST',
          accessToken,
          body,
          schema: ImageUploadToken,
        }),
      createRefusal: (status) =>
        new MobileTranslationApiError('图片上传对象存储失败，请稍后重试。', {
          status,
          code: 'TRANSLATION_IMAGE_UPLOAD_FAILED',
        }),
    },
    {
      base64,
      imageMimeType: options.imageMimeType,
      requestId: options.idempotencyKey,
      name: 'translation-image',
    },
  );
  return submitJob(accessToken, path, { ...options, ...image });
}

/** Gives the result, of whatever kind. */
async function submitJob(accessToken: string, path: string, body: unknown): Promise<unknown> {
  const request = { method: 'POST', accessToken, body, schema: SubmittedJob } as const;
  const { status, jobId, result } = await api.fetchJson(path, request);
  if (status === undefined || status === 'completed') return result;
  if (status === 'failed') throw createJobFailure('翻译任务处理失败。');
  if (!jobId) throw createJobFailure('翻译任务缺少查询编号。');

  const polled = await pollJob({
    read: () => fetchTranslationJobStatus(accessToken, jobId),
    windows: TRANSLATION_JOB_POLL_WINDOWS,
    retryDelaysMs: STATUS_RETRY_DELAYS_MS,
  });
  if (polled) return readJobResult(polled, { message: '翻译任务处理失败。' });

  const job = await markTranslationJobTimedOut(accessToken, jobId);
  const timeout = { code: 'TRANSLATION_JOB_TIMEOUT' };
  if (hasEnded(job)) {
    return readJobResult(job, { ...timeout, message: '翻译处理时间较长，请重新发起翻译。' });
  }
  throw createJobFailure('翻译处理时间较长，请稍后重试。', timeout.code);
}

function fetchTranslationJobStatus(accessToken: string, jobId: string): Promise<TranslationJob> {
  return api.fetchJson(`/translation/jobs/${encodeURIComponent(jobId)}`, {
    accessToken,
    schema: TranslationJob,
  });
}

/** The server ends the job, and says how it has ended. */
function markTranslationJobTimedOut(accessToken: string, jobId: string): Promise<TranslationJob> {
  return api.fetchJson(`/translation/jobs/${encodeURIComponent(jobId)}/timeout`, {
    method: 'POST',
    accessToken,
    schema: TranslationJob,
  });
}

function readJobResult(
  { status, result, errorMessage, errorCode }: TranslationJob,
  failure: { message: string; code?: string },
): TranslationResult {
  if (status === 'failed') {
    throw createJobFailure(errorMessage || failure.message, errorCode || failure.code);
  }
  if (!result) throw createJobFailure('翻译任务返回异常。');
  return result;
}

function requireResult<Result>(
  answer: unknown,
  schema: v.GenericSchema<unknown, Result>,
  message: string,
): Result {
  const result = readAnswer(answer, schema);
  if (!result) throw createJobFailure(message);
  return result;
}

function createJobFailure(message: string, code = 'TRANSLATION_PROVIDER_ERROR'): MobileTranslationApiError {
  return new MobileTranslationApiError(message, { status: 200, code });
}
