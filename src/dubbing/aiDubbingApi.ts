import { type AnswerShape, orElse, orEmpty } from '@/session/answerShape';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import type {
  AiDubbingAudioUrl,
  AiDubbingConfig,
  AiDubbingJob,
  AiDubbingJobRequest,
  CreatedAiDubbingJob,
} from './aiDubbingRecords';
import { nameDubbingService } from './nameDubbingService';

export class MobileAiDubbingApiError extends MobileApiError {
  constructor(message: string, particulars: ConstructorParameters<typeof MobileApiError>[1]) {
    super(nameDubbingService(message), particulars);
  }
}

const api = createApiClient({
  errorClass: MobileAiDubbingApiError,
  noAnswerMessage: (url) => `无法连接系统配音服务，请确认 API 已启动。当前请求地址：${url}`,
  refusalMessage: '系统配音请求失败，请稍后重试。',
});

const JOB: AnswerShape<AiDubbingJob> = { id: '', status: '', createdAt: readCreationTime };

/** The history goes by it. A job without one was made just now. */
function readCreationTime(time: unknown): string {
  return typeof time === 'string' && !Number.isNaN(Date.parse(time)) ? time : new Date().toISOString();
}

export function fetchAiDubbingConfig(accessToken: string, signal?: AbortSignal): Promise<AiDubbingConfig> {
  return api.fetchJson('/ai-dubbing/config', {
    accessToken,
    signal,
    shape: {
      enabled: true,
      allowedVoices: [{ voice: '', displayName: orEmpty(''), gender: orEmpty('') }],
      quota: orEmpty({}),
    },
  });
}

export function createAiDubbingJob(
  accessToken: string,
  request: AiDubbingJobRequest & { idempotencyKey: string },
): Promise<CreatedAiDubbingJob> {
  return api.fetchJson('/ai-dubbing/jobs', {
    method: 'POST',
    accessToken,
    body: request,
    shape: { job: JOB, project: { id: '', mode: orElse(request.mode) } },
  });
}

export function fetchAiDubbingJob(
  accessToken: string,
  jobId: string,
  signal?: AbortSignal,
): Promise<{ job: AiDubbingJob }> {
  const path = `/ai-dubbing/jobs/${encodeURIComponent(jobId)}`;
  return api.fetchJson(path, { accessToken, signal, shape: { job: JOB } });
}

export function fetchAiDubbingAudioUrl(accessToken: string, projectId: string): Promise<AiDubbingAudioUrl> {
  const path = `/ai-dubbing/projects/${encodeURIComponent(projectId)}/audio-url`;
  return api.fetchJson(path, { accessToken, shape: { url: '' } });
}
