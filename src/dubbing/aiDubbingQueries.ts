/*
 * Describes the queries for settings, a running job and the local history, with the keys they are
 * cached under. Settings and job come from the server, the history from the phone's storage.
 */
import { queryOptions, skipToken } from '@tanstack/react-query';
import type { SignedInLearner } from '@/session/asker';
import {
  AI_DUBBING_LOCAL_HISTORY_LIMIT,
  getAiDubbingLocalHistoryPage,
} from '@/storage/aiDubbingLocalHistory';
import { fetchAiDubbingConfig, fetchAiDubbingJob, MobileAiDubbingApiError } from './aiDubbingApi';
import type { AiDubbingJob } from './aiDubbingRecords';

const JOB_POLL_INTERVAL_MS = 2_500;

export const aiDubbingQueryKeys = {
  configs: ['ai-dubbing', 'config'] as const,
  // Begins with configs, so that key matches the settings of every user at once, while the id
  // keeps users apart.
  config: (userId: string) => [...aiDubbingQueryKeys.configs, userId] as const,
  job: (jobId: string | undefined) => ['ai-dubbing', 'job', jobId] as const,
  localHistory: (userId: string) => ['ai-dubbing', 'local-history', userId] as const,
};

export function buildAiDubbingConfigQuery({ userId, accessToken }: SignedInLearner) {
  // The token isn't part of the key, so a renewed token keeps the cached settings.
  return queryOptions({
    queryKey: aiDubbingQueryKeys.config(userId),
    queryFn: ({ signal }) => fetchAiDubbingConfig(accessToken, signal),
  });
}

/** Follows a job, as the server has described it at first, until it has ended. */
export function buildAiDubbingJobQuery({ accessToken }: SignedInLearner, job: AiDubbingJob | undefined) {
  return queryOptions({
    queryKey: aiDubbingQueryKeys.job(job?.id),
    queryFn:
      job && !hasEnded(job) ? ({ signal }) => fetchAiDubbingJob(accessToken, job.id, signal) : skipToken,
    // Polls every 2.5 seconds until the job has ended or is lost. Other failures don't stop it:
    // after a 500 it asks again, after a 404 it doesn't.
    refetchInterval: ({ state }) =>
      hasEnded(state.data?.job) || isJobLost(state.error) ? false : JOB_POLL_INTERVAL_MS,
    staleTime: Infinity,
    meta: { isRepeated: true },
  });
}

/** It needs no server: what lies on the phone can be heard without one. */
export function buildAiDubbingLocalHistoryQuery({ userId }: SignedInLearner) {
  return queryOptions({
    queryKey: aiDubbingQueryKeys.localHistory(userId),
    // Asks for as many records as the storage limit allows, so one page holds the whole history.
    queryFn: () => getAiDubbingLocalHistoryPage({ userId, limit: AI_DUBBING_LOCAL_HISTORY_LIMIT }),
    networkMode: 'always',
    meta: { failureMessage: '读取生成历史失败，请稍后重试。' },
  });
}

/**
 * No job, or a status unknown here, counts as not ended, so polling goes on.
 */
export function hasEnded(job: AiDubbingJob | undefined): boolean {
  return job?.status === 'completed' || job?.status === 'failed';
}

/** The server doesn't know the job any more, and never will. */
export function isJobLost(failure: Error | null): boolean {
  // Needs the status of an answer, so a failure of another class is never taken for a lost job.
  return failure instanceof MobileAiDubbingApiError && [404, 410].includes(failure.status);
}
