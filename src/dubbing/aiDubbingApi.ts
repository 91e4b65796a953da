/*
 * Sends the dubbing requests and checks each answer against a schema before it reaches a caller.
 * All of them go through one client, so their failures share an error class and wording.
 */
import * as v from 'valibot';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import {
  AiDubbingAudioUrl,
  AiDubbingConfig,
  AiDubbingJob,
  type AiDubbingJobRequest,
  AiDubbingProject,
  type CreatedAiDubbingJob,
  DubbingMode,
} from './aiDubbingRecords';
import { nameDubbingService } from './nameDubbingService';

/**
 * The message is rewritten before the parent class gets it. The class of its own lets isJobLost
 * tell these failures from others.
 */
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

export function fetchAiDubbingConfig(accessToken: string, signal?: AbortSignal): Promise<AiDubbingConfig> {
  return api.fetchJson('/ai-dubbing/config', {
    accessToken,
    signal,
    schema: AiDubbingConfig,
  });
}

export function createAiDubbingJob(
  accessToken: string,
  request: AiDubbingJobRequest & { idempotencyKey: string },
): Promise<CreatedAiDubbingJob> {
  // Built for each call, as the fallback depends on the request: if the server answers a dialogue
  // request with an unknown mode, the project becomes "dialogue" instead of failing the whole
  // answer.
  const project = v.object({ ...AiDubbingProject.entries, mode: v.fallback(DubbingMode, request.mode) });
  return api.fetchJson('/ai-dubbing/jobs', {
    method: 'POST',
    accessToken,
    body: request,
    schema: v.object({ job: AiDubbingJob, project }),
  });
}

export function fetchAiDubbingJob(
  accessToken: string,
  jobId: string,
  signal?: AbortSignal,
): Promise<{ job: AiDubbingJob }> {
  // Encoding keeps the id within one path segment: a/b becomes a%2Fb.
  const path = `/ai-dubbing/jobs/${encodeURIComponent(jobId)}`;
  return api.fetchJson(path, { accessToken, signal, schema: v.object({ job: AiDubbingJob }) });
}

export function fetchAiDubbingAudioUrl(accessToken: string, projectId: string): Promise<AiDubbingAudioUrl> {
  const path = `/ai-dubbing/projects/${encodeURIComponent(projectId)}/audio-url`;
  return api.fetchJson(path, { accessToken, schema: AiDubbingAudioUrl });
}
