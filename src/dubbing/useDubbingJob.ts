import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useState } from 'react';

import type { SignedInLearner } from '@/session/asker';
import { isAnswered } from '@/session/requestErrors';
import { useSingleFlightGuard } from '@/ui/writes/useSingleFlight';
import { createWishKeys } from '@/ui/writes/idempotencyKeys';
import { createAiDubbingJob } from './aiDubbingApi';
import { aiDubbingQueryKeys, buildAiDubbingJobQuery, hasEnded, isJobLost } from './aiDubbingQueries';
import type { AiDubbingJob, AiDubbingJobRequest, CreatedAiDubbingJob } from './aiDubbingRecords';
import type { useAiDubbingLocalHistory } from './useAiDubbingLocalHistory';

/** Also for who has left the page meanwhile: a job whose answer was lost isn't made, and counted, twice. */
const jobKeys = createWishKeys(
  () => `ai-dubbing-${Date.now()}-${Math.random().toString(16).slice(2)}`,
  isAnswered,
);

type DubbingJobOptions = {
  learner: SignedInLearner;
  history: ReturnType<typeof useAiDubbingLocalHistory>;
  onCreated: () => void;
  onFailure: (title: string, failure: unknown) => void;
};

/** The job begun last: it is followed until it has ended, and its audio is then kept on the phone. */
export function useDubbingJob({ learner, history, onCreated, onFailure }: DubbingJobOptions) {
  const queryClient = useQueryClient();
  const guard = useSingleFlightGuard();
  const creation = useMutation({
    mutationFn: ({ userId, accessToken, request }: SignedInLearner & { request: AiDubbingJobRequest }) =>
      jobKeys.send(userId, JSON.stringify(request), (idempotencyKey) =>
        createAiDubbingJob(accessToken, { ...request, idempotencyKey }),
      ),
    meta: { suppressGlobalError: true }, // The dialog says it.
  });
  const [created, setCreated] = useState<CreatedAiDubbingJob>();
  const reading = useQuery(buildAiDubbingJobQuery(learner, created?.job));
  // Several, since an earlier job's download may fail after that of a later one.
  const [unsavedJobIds, setUnsavedJobIds] = useState<readonly string[]>([]);

  const latest = reading.data?.job ?? created?.job;
  const job: AiDubbingJob | undefined =
    latest && reading.error && isJobLost(reading.error)
      ? { ...latest, status: 'failed', errorMessage: reading.error.message }
      : latest;
  const isEnded = hasEnded(job);

  // The allowance counts down elsewhere too.
  const refreshConfig = () => queryClient.invalidateQueries({ queryKey: aiDubbingQueryKeys.configs });

  function save(): void {
    if (!job || !created) return;
    history.persistCompletedJob(job, created.project).catch((failure: unknown) => {
      setUnsavedJobIds((ids) => [...ids, job.id]);
      onFailure('音频已生成，本机保存失败', failure);
    });
  }

  function retrySave() {
    setUnsavedJobIds((ids) => ids.filter((id) => id !== job?.id));
    save();
  }

  const finish = useEffectEvent(() => {
    guard.leave();
    void refreshConfig();
    if (job?.status === 'completed') save();
    else if (job) void history.forgetJob(job);
  });
  useEffect(() => {
    if (isEnded) finish();
  }, [created, isEnded]);

  async function generate(request: AiDubbingJobRequest): Promise<void> {
    // It stays entered until the job has ended.
    if (!guard.tryEnter()) return;
    try {
      const answer = await creation.mutateAsync({ ...learner, request });
      await history.noteJob(answer);
      setCreated(answer);
      onCreated();
      void refreshConfig();
    } catch (failure) {
      guard.leave();
      // Another device may have used up the allowance.
      if (isAnswered(failure)) void refreshConfig();
      onFailure('生成失败', failure);
    }
  }

  return {
    job,
    /** What it was made of: a text, or a dialogue. */
    mode: created?.project.mode,
    isEnded,
    isBusy: creation.isPending || (job !== undefined && !isEnded),
    /** Its audio, on the phone. */
    record: history.items.find(({ id }) => id === job?.id),
    generate,
    /** Where saving its audio has failed. */
    retrySave: job && unsavedJobIds.includes(job.id) ? retrySave : undefined,
  };
}
