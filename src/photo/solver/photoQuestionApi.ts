import { getFileInfo, uploadFileAsBinaryFile } from '@/platform/files/fileStore';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import { ImageUploadToken, type UploadedImageReference } from '../pictureRecords';
import {
  mimeTypeFromUri,
  normalizeImageMimeType,
  type PictureService,
  uploadPicture,
} from '../pictureUpload';
import { hasEnded, pollJob } from '../pollJob';
import {
  type PhotoQuestionImageRequest,
  PhotoQuestionTask,
  type PhotoQuestionTextRequest,
} from './photoQuestionRecords';

/** Status 200 for a task that failed or took too long. */
export class MobilePhotoQuestionApiError extends MobileApiError {}

const api = createApiClient({
  errorClass: MobilePhotoQuestionApiError,
  noAnswerMessage: (url) => `无法连接拍照解题服务，请确认 API 已启动。当前请求地址：${url}`,
  refusalMessage: '拍照解题请求失败，请稍后重试。',
});

const PATH = '/photo-question-solving';
const STATUS_RETRY_DELAYS_MS = [500, 1_000, 1_500];

export function submitPhotoQuestionText(
  accessToken: string,
  request: PhotoQuestionTextRequest,
): Promise<PhotoQuestionTask> {
  return submitTask(accessToken, `${PATH}/text`, request);
}

/** The file goes up as it is: the picture is never held in memory. */
export async function submitPhotoQuestionFromUri(
  accessToken: string,
  fileUri: string,
  options: PhotoQuestionImageRequest,
): Promise<PhotoQuestionTask> {
  const { exists, size } = await getFileInfo(fileUri);
  if (!exists || !size) {
    throw new MobilePhotoQuestionApiError('无法读取拍摄的图片，请重新拍照。', {
      status: 0,
      code: 'PHOTO_QUESTION_IMAGE_READ_FAILED',
    });
  }
  const picture = {
    imageMimeType: normalizeImageMimeType(options.imageMimeType ?? mimeTypeFromUri(fileUri)),
    imageSizeBytes: size,
    requestId: options.idempotencyKey,
  };
  const image = await uploadPicture(buildPictureService(accessToken), picture, (target) =>
    uploadFileAsBinaryFile({ ...target, fileUri }),
  );
  return submitPicture(accessToken, options, image);
}

export function fetchPhotoQuestionTask(accessToken: string, jobId: string): Promise<PhotoQuestionTask> {
  return api.fetchJson(`${PATH}/${encodeURIComponent(jobId)}`, { accessToken, schema: PhotoQuestionTask });
}

function buildPictureService(accessToken: string): PictureService {
  return {
    requestToken: (body) =>
      api.fetchJson(`${PATH}/image-upload-token`, {
        method: 'POST',
        accessToken,
        body,
        schema: ImageUploadToken,
      }),
    createRefusal: (status) =>
      new MobilePhotoQuestionApiError('拍照图片上传失败，请稍后重试。', {
        status,
        code: 'PHOTO_QUESTION_IMAGE_UPLOAD_FAILED',
      }),
  };
}

function submitPicture(
  accessToken: string,
  options: PhotoQuestionImageRequest,
  image: UploadedImageReference,
): Promise<PhotoQuestionTask> {
  return submitTask(accessToken, PATH, { ...options, ...image });
}

async function submitTask(accessToken: string, path: string, body: unknown): Promise<PhotoQuestionTask> {
  const first = await api.fetchJson(path, {
    method: 'POST',
    accessToken,
    body,
    schema: PhotoQuestionTask,
  });
  const task = hasEnded(first)
    ? first
    : await pollJob({
        read: () => fetchPhotoQuestionTask(accessToken, first.jobId),
        windows: 1,
        retryDelaysMs: STATUS_RETRY_DELAYS_MS,
      });
  if (!task) throw createTaskFailure('拍照解题处理时间较长，请稍后重试。', 'PHOTO_QUESTION_JOB_TIMEOUT');
  if (task.status === 'failed') {
    throw createTaskFailure(
      task.errorMessage || '拍照解题处理失败。',
      task.errorCode || 'PHOTO_QUESTION_PROVIDER_ERROR',
    );
  }
  return task;
}

/** Without a result nothing is solved, whatever the task says: the learner keeps the question, and may send it again. */
export function requireResult(task: PhotoQuestionTask): PhotoQuestionTask {
  if (task.result) return task;
  throw new Error('EMPTY_RESULT');
}

function createTaskFailure(message: string, code: string): MobilePhotoQuestionApiError {
  return new MobilePhotoQuestionApiError(message, { status: 200, code });
}
