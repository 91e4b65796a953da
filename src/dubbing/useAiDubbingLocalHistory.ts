import { useQuery, useQueryClient } from '@tanstack/react-query';

import { isStorageFull } from '@/platform/files/isStorageFull';
import type { SignedInLearner } from '@/session/asker';
import {
  AI_DUBBING_AUDIO_EXPIRED,
  AI_DUBBING_LOCAL_HISTORY_LIMIT,
  type AiDubbingLocalHistoryRecord,
  getAiDubbingLocalHistoryPage,
  markAiDubbingLocalAudioExpired,
  saveAiDubbingLocalAudio,
  toggleAiDubbingLocalFavorite,
  upsertPendingAiDubbingLocalHistory,
} from '@/storage/aiDubbingLocalHistory';
import { fetchAiDubbingAudioUrl, fetchAiDubbingJob, MobileAiDubbingApiError } from './aiDubbingApi';
import { aiDubbingQueryKeys, buildAiDubbingLocalHistoryQuery, hasEnded, isJobLost } from './aiDubbingQueries';
import type { AiDubbingJob, AiDubbingProject, CreatedAiDubbingJob } from './aiDubbingRecords';
import { AI_DUBBING_STORAGE_FULL, AI_DUBBING_UNFINISHED } from './dubbingFailures';

/** Records whose audio is on its way. A download outlives its screen, and two would write to one file. */
const savesUnderWay = new Set<string>();

/** The learner's results on this phone, and what can be done with them. */
export function useAiDubbingLocalHistory(learner: SignedInLearner) {
  const { userId, accessToken } = learner;
  const queryClient = useQueryClient();
  const history = useQuery(buildAiDubbingLocalHistoryQuery(learner));

  const refresh = () => queryClient.invalidateQueries({ queryKey: aiDubbingQueryKeys.localHistory(userId) });

  /** Does nothing for a record that is being saved already. */
  async function saveOnce(id: string, save: () => Promise<void>): Promise<void> {
    if (savesUnderWay.has(id)) return;
    savesUnderWay.add(id);
    try {
      await save();
    } catch (failure) {
      throw (await isStorageFull()) ? new Error(AI_DUBBING_STORAGE_FULL) : failure;
    } finally {
      savesUnderWay.delete(id);
      await refresh();
    }
  }

  const noteJob = async ({ job, project }: CreatedAiDubbingJob) => {
    await upsertPendingAiDubbingLocalHistory({
      id: job.id,
      userId,
      projectId: project.id,
      title: project.title?.trim() || '未命名配音',
      mode: project.mode,
      createdAt: job.createdAt,
    });
    void refresh(); // It is listed while its audio is on its way.
  };

  return {
    ...history,
    items: history.data?.items ?? [],
    refresh,
    /** Lists a job from its beginning: its audio can be had later by a learner who doesn't wait for it. */
    noteJob: (created: CreatedAiDubbingJob) => noteJob(created).catch(() => {}), // Saving tries again, and tells.
    /** For a job that brings no audio. */
    forgetJob: ({ id }: AiDubbingJob) =>
      markAiDubbingLocalAudioExpired({ userId, id }).then(refresh, () => {}),
    persistCompletedJob: (job: AiDubbingJob, project: AiDubbingProject) =>
      saveOnce(job.id, async () => {
        if (job.status !== 'completed' || (await isSaved({ userId, id: job.id }))) return;
        await noteJob({ job, project });
        await downloadAudio(accessToken, { userId, id: job.id, projectId: project.id });
      }),
    retryDownload: ({ id, projectId }: AiDubbingLocalHistoryRecord) =>
      saveOnce(id, () => downloadAudio(accessToken, { userId, id, projectId })),
    async toggleFavorite({ id }: AiDubbingLocalHistoryRecord): Promise<void> {
      await toggleAiDubbingLocalFavorite({ userId, id });
      await refresh();
    },
  };
}

async function isSaved({ userId, id }: { userId: string; id: string }): Promise<boolean> {
  const { items } = await getAiDubbingLocalHistoryPage({ userId, limit: AI_DUBBING_LOCAL_HISTORY_LIMIT });
  return items.some((record) => record.id === id && record.downloadStatus === 'ready');
}

async function downloadAudio(
  accessToken: string,
  { userId, id, projectId }: { userId: string; id: string; projectId: string },
): Promise<void> {
  try {
    const { url, byteSize, durationMs } = await fetchAiDubbingAudioUrl(accessToken, projectId);
    await saveAiDubbingLocalAudio({
      id,
      userId,
      sourceUrl: url,
      audioMimeType: 'audio/mpeg',
      audioByteSize: byteSize,
      audioDurationMs: durationMs,
    });
  } catch (failure) {
    if (!isAudioGone(failure)) throw failure;
    if (await isInTheMaking(accessToken, id)) throw new Error(AI_DUBBING_UNFINISHED);
    await markAiDubbingLocalAudioExpired({ userId, id });
    throw failure;
  }
}

/** There is no audio before its job has ended, nor long after. */
async function isInTheMaking(accessToken: string, jobId: string): Promise<boolean> {
  try {
    const { job } = await fetchAiDubbingJob(accessToken, jobId);
    return !hasEnded(job);
  } catch (failure) {
    if (failure instanceof Error && isJobLost(failure)) return false;
    throw failure;
  }
}

function isAudioGone(failure: unknown): boolean {
  return (
    failure instanceof MobileAiDubbingApiError &&
    (failure.code === AI_DUBBING_AUDIO_EXPIRED || [403, 404, 410].includes(failure.status))
  );
}
