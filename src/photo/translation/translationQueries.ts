import { queryOptions, skipToken } from '@tanstack/react-query';
import type { Asker } from '@/session/asker';
import { fetchTranslationLanguages, fetchTranslationQuota } from '../translationApi';

export const translationQueryKeys = {
  languages: ['translation', 'languages'] as const,
  quota: (userId: string) => ['translation', 'quota', userId] as const,
};

// The screen shows what fails here itself.
const meta = { suppressGlobalError: true };

export function buildTranslationLanguagesQuery() {
  return queryOptions({
    queryKey: translationQueryKeys.languages,
    queryFn: ({ signal }) => fetchTranslationLanguages(signal),
    meta,
  });
}

export function buildTranslationQuotaQuery({ userId, accessToken }: Asker) {
  return queryOptions({
    queryKey: translationQueryKeys.quota(userId),
    queryFn: accessToken ? ({ signal }) => fetchTranslationQuota(accessToken, signal) : skipToken,
    // It counts down elsewhere too.
    staleTime: 0,
    meta,
  });
}
