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

const JOB_SHAPE = { id: '', status: '', createdAt: '' };

export function fetchAiDubbingConfig(accessToken: string, signal?: AbortSignal): Promise<AiDubbingConfig> {
  const shape = { enabled: true, allowedVoices: [{ voice: '' }], quota: {} };
  return api.fetchJson('/ai-dubbing/config', { accessToken, signal, shape });
}

export function createAiDubbingJob(
  accessToken: string,
  request: AiDubbingJobRequest,
): Promise<CreatedAiDubbingJob> {
  return api.fetchJson('/ai-dubbing/jobs', {
    method: 'POST',
    accessToken,
    body: request,
    shape: { job: JOB_SHAPE, project: { id: '', mode: '' } },
  });
}

export function fetchAiDubbingJob(
  accessToken: string,
  jobId: string,
  signal?: AbortSignal,
): Promise<{ job: AiDubbingJob }> {
  const path = `/ai-dubbing/jobs/${encodeURIComponent(jobId)}`;
  return api.fetchJson(path, { accessToken, signal, shape: { job: JOB_SHAPE } });
}

export function fetchAiDubbingAudioUrl(accessToken: string, projectId: string): Promise<AiDubbingAudioUrl> {
  const path = `/ai-dubbing/projects/${encodeURIComponent(projectId)}/audio-url`;
  return api.fetchJson(path, { accessToken, shape: { url: '' } });
}
