import { isRecord } from '@/contracts';
import { readFileAsBase64 } from '@/platform/files/fileStore';
import { type AnswerShape, optional, orElse, readShape } from '@/session/answerShape';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import type { ImageUploadToken } from './pictureRecords';
import { IMAGE_UPLOAD_TOKEN, mimeTypeFromUri, uploadBase64Picture } from './pictureUpload';
import { hasEnded, pollJob } from './pollJob';
import type {
  RecognizeImageTextResponse,
  TranslateImageRequest,
  TranslateImageResponse,
  TranslateTextRequest,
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

const TRANSLATED_TEXT: AnswerShape<TranslateTextResponse> = {
  inputMode: (mode) => (mode === 'text' ? mode : undefined),
  translatedText: '',
  quota: optional({}),
};
const readImageMode = (mode: unknown) => (mode === 'image' ? mode : undefined);
const TRANSLATED_IMAGE: AnswerShape<TranslateImageResponse> = {
  inputMode: readImageMode,
  recognizedText: '',
  translatedText: '',
  quota: optional({}),
};
/** A translation is no answer to the question what a picture says. */
const RECOGNIZED_IMAGE: AnswerShape<RecognizeImageTextResponse> = (value) =>
  isRecord(value) && value.translatedText === undefined
    ? readShape(value, { inputMode: readImageMode, recognizedText: '' })
    : undefined;

const JOB: AnswerShape<TranslationJob> = { result: optional(readResult) };

function readResult(value: unknown): TranslationResult | undefined {
  return (
    readShape(value, TRANSLATED_TEXT) ??
    readShape(value, TRANSLATED_IMAGE) ??
    readShape(value, RECOGNIZED_IMAGE)
  );
}

/** Guests may know them too. */
export function fetchTranslationLanguages(signal?: AbortSignal): Promise<TranslationLanguageList> {
  return api.fetchJson('/translation/languages', {
    signal,
    shape: {
      languages: [{ code: '', name: '', type: orElse('both'), enabled: orElse(true) }],
      defaultSourceLanguage: '',
      defaultTargetLanguage: '',
    },
  });
}

export function fetchTranslationQuota(
  accessToken: string,
  signal?: AbortSignal,
): Promise<{ quota: TranslationQuota }> {
  return api.fetchJson('/translation/quota', { accessToken, signal, shape: { quota: {} } });
}

export async function translateText(
  accessToken: string,
  request: TranslateTextRequest,
): Promise<TranslateTextResponse> {
  const answer = await submitJob(accessToken, '/translation/translate', request);
  return requireResult(answer, TRANSLATED_TEXT, '翻译任务返回异常。');
}

export async function translateImageBase64(
  accessToken: string,
  base64: string,
  options: TranslateImageRequest,
): Promise<TranslateImageResponse> {
  const answer = await submitImageJob(accessToken, '/translation/image-translate', base64, options);
  return requireResult(answer, TRANSLATED_IMAGE, '拍照翻译任务返回异常。');
}

export async function recognizeImageTextBase64(
  accessToken: string,
  base64: string,
  options: TranslateImageRequest,
): Promise<RecognizeImageTextResponse> {
  const answer = await submitImageJob(accessToken, '/translation/image-recognize', base64, options);
  return requireResult(answer, RECOGNIZED_IMAGE, '图片文字识别任务返回异常。');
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
        api.fetchJson<ImageUploadToken>('/translation/image-upload-token', {
          method: 'POST',
          accessToken,
          body,
          shape: IMAGE_UPLOAD_TOKEN,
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

/** Gives the result, of whatever kind: some answers bring it at once, the others name a job to wait for. */
async function submitJob(accessToken: string, path: string, body: unknown): Promise<unknown> {
  const answer = await api.fetchJson<TranslationJob>(path, { method: 'POST', accessToken, body, shape: JOB });
  const { status, jobId, result } = answer;
  if (status === undefined || status === 'completed') return readResult(answer) ?? result;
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
  return api.fetchJson(`/translation/jobs/${encodeURIComponent(jobId)}`, { accessToken, shape: JOB });
}

/** The server ends the job, and says how it has ended. */
function markTranslationJobTimedOut(accessToken: string, jobId: string): Promise<TranslationJob> {
  return api.fetchJson(`/translation/jobs/${encodeURIComponent(jobId)}/timeout`, {
    method: 'POST',
    accessToken,
    shape: JOB,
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

function requireResult<Result>(answer: unknown, shape: AnswerShape<Result>, message: string): Result {
  const result = readShape(answer, shape);
  if (!result) throw createJobFailure(message);
  return result;
}

function createJobFailure(message: string, code = 'TRANSLATION_PROVIDER_ERROR'): MobileTranslationApiError {
  return new MobileTranslationApiError(message, { status: 200, code });
}
