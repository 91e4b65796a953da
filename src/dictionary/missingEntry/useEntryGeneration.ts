import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';

import { useAsker } from '@/session/asker';
import { useSingleFlightMutationAction } from '@/ui/writes/useSingleFlight';
import { dictionaryQueryKeys } from '../dictionaryQueryKeys';
import type { DictionaryGenerationJob, DictionaryGenerationSource, EntryKind } from '../dictionaryRecords';
import { describeGenerationFailure, listStagesToRetry } from './generationJobs';
import { buildGenerationStatusQuery, buildGenerationSubmissionQuery, generations } from './generationQueries';

export type EntryGeneration = {
  /** The entry, as soon as it exists. */
  stableKey?: string;
  /** Changes with each retry. */
  attempt: number;
  /** Some of what belongs to the entry could not be made. */
  isIncomplete: boolean;
  /** Why there is no entry. */
  failure?: string;
  isRetrying: boolean;
  retry: () => void;
};

type Retry = {
  accessToken: string;
  failed?: DictionaryGenerationJob;
  /** Where the cache keeps the job that is tried again. */
  submissionKey: ReturnType<typeof buildGenerationSubmissionQuery>['queryKey'];
};

/** Has the server make an entry that the dictionary lacks, and follows it. Guests get none. */
export function useEntryGeneration(
  kind: EntryKind,
  query: string,
  source: DictionaryGenerationSource,
): EntryGeneration {
  const queryClient = useQueryClient();
  const asker = useAsker();
  const submissionQuery = buildGenerationSubmissionQuery(kind, asker, { query, source });
  const submission = useQuery(submissionQuery);
  const status = useQuery(
    buildGenerationStatusQuery(kind, asker.accessToken, submissionQuery.queryKey, submission.data),
  );
  const job = status.data ?? submission.data;
  const stableKey = job?.[generations[kind].keyName];

  const [attempt, setAttempt] = useState(1);
  const { mutateAsync, error } = useMutation({
    mutationFn: ({ accessToken, failed }: Retry) =>
      failed
        ? generations[kind].retry(failed.id, { stages: listStagesToRetry(kind, failed) }, accessToken)
        : generations[kind].submit({ query, source }, accessToken),
    onSuccess(answer, { accessToken, submissionKey }) {
      setAttempt((earlier) => earlier + 1);
      queryClient.setQueryData(submissionKey, answer);
      const { queryKey } = buildGenerationStatusQuery(kind, accessToken, submissionKey, answer);
      queryClient.setQueryData(queryKey, answer);
      void queryClient.invalidateQueries({ queryKey: dictionaryQueryKeys.aiExplanations });
    },
  });
  const retrying = useSingleFlightMutationAction(mutateAsync);

  const hasFailed = submission.isError || status.isError || job?.status === 'failed';
  return {
    stableKey,
    attempt,
    isIncomplete: job?.status === 'partial_failed',
    failure: hasFailed
      ? describeGenerationFailure(job, error ?? submission.error ?? status.error)
      : undefined,
    isRetrying: retrying.isPending,
    retry() {
      const { accessToken } = asker;
      if (accessToken) {
        void retrying.mutate({ accessToken, failed: job, submissionKey: submissionQuery.queryKey });
      }
    },
  };
}
