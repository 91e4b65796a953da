import { createApiClient, MobileApiError } from '@/session/apiClient';

const { fetchJson } = createApiClient({ errorClass: MobileApiError, refusalMessage: '' });

/** For lists and pages with texts of their own for a failure: a refusal only says what has failed. */
export async function fetchPublished<Answer>(
  operation: string,
  path: string,
  request: Parameters<typeof fetchJson<Answer>>[1],
): Promise<Answer> {
  try {
    return await fetchJson(path, request);
  } catch (failure) {
    if (!(failure instanceof MobileApiError)) throw failure;
    throw new MobileApiError(`${operation}_failed:${failure.status}`, failure);
  }
}
