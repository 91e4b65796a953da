import { queryOptions, skipToken } from '@tanstack/react-query';

import type { Asker, AskerToken } from '@/session/asker';
import {
  DictionaryGenerationRequestError,
  getDictionaryPhraseGenerationStatus,
  getDictionaryWordGenerationStatus,
  retryDictionaryPhraseGeneration,
  retryDictionaryWordGeneration,
  submitDictionaryPhraseGeneration,
  submitDictionaryWordGeneration,
} from '../dictionaryApi';
import { dictionaryQueryKeys } from '../dictionaryQueryKeys';
import type { DictionaryGenerationJob, DictionaryGenerationRequest, EntryKind } from '../dictionaryRecords';
import { isGenerationUnderWay } from './generationJobs';

export const generations = {
  word: {
    keyName: 'wordStableKey',
    submit: takeExistingEntry('wordStableKey', submitDictionaryWordGeneration),
    getStatus: getDictionaryWordGenerationStatus,
    retry: retryDictionaryWordGeneration,
  },
  phrase: {
    keyName: 'phraseStableKey',
    submit: takeExistingEntry('phraseStableKey', submitDictionaryPhraseGeneration),
    getStatus: getDictionaryPhraseGenerationStatus,
    retry: retryDictionaryPhraseGeneration,
  },
} as const;

/** A refusal may name the entry that exists by now: then there is nothing left to make. */
function takeExistingEntry(
  keyName: 'wordStableKey' | 'phraseStableKey',
  submit: typeof submitDictionaryWordGeneration,
): typeof submit {
  return async (...request) => {
    try {
      return await submit(...request);
    } catch (failure) {
      const stableKey = failure instanceof DictionaryGenerationRequestError && failure[keyName];
      if (!stableKey) throw failure;
      return { id: '', status: 'completed', [keyName]: stableKey };
    }
  };
}

const POLL_INTERVAL_MS = 1_000;

/** Submits once each time the entry is opened: the answer is forgotten with the view. */
export function buildGenerationSubmissionQuery(
  kind: EntryKind,
  { userId, accessToken }: Asker,
  request: DictionaryGenerationRequest,
) {
  return queryOptions({
    queryKey: dictionaryQueryKeys.generation(kind, userId, request),
    queryFn:
      accessToken && request.query
        ? ({ signal }) => generations[kind].submit(request, accessToken, signal)
        : skipToken,
    retry: false,
    refetchOnReconnect: false,
    gcTime: 0,
  });
}

/** Follows a submitted job, beginning with what is known of it. */
export function buildGenerationStatusQuery(
  kind: EntryKind,
  accessToken: AskerToken,
  submissionKey: readonly unknown[],
  job: DictionaryGenerationJob | undefined,
) {
  return queryOptions({
    queryKey: [...submissionKey, 'status', job?.id],
    queryFn:
      accessToken && job?.id
        ? ({ signal }) => generations[kind].getStatus(job.id, accessToken, signal)
        : skipToken,
    initialData: job,
    refetchInterval: ({ state }) =>
      state.data && isGenerationUnderWay(state.data) ? POLL_INTERVAL_MS : false,
    gcTime: 0,
    // The view tells. A toast each second would tell nothing more.
    meta: { suppressGlobalError: true },
  });
}
