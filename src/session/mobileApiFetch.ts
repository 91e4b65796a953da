import { Platform } from 'react-native';
import { isSystemMaintenanceErrorResponse } from '@/contracts';
import { privacyNetworkFetch } from '@/platform/privacyNetwork';
import { publishSystemMaintenanceStatus } from './eventChannels';
import { RequestTimeoutError } from './requestErrors';

/** What the server says of a refusal. `message` is written for people, `code` for programs. */
export type ApiErrorBody = { message?: string; code?: string; retryAfter?: string | number };

/** Time for the answer to begin; reading it may take longer. A phone's requests have no limit of their own. */
const ANSWER_WAIT_MS = 60_000;

export type MobileApiRequestInit = RequestInit & {
  /** For what the server takes more than a minute to answer, and for uploads: phones count those in. */
  timeoutMs?: number;
};

/** A request to the learning server: never cached, and a maintenance refusal is made known. Any status is an answer. */
export async function mobileApiFetch(url: string, init: MobileApiRequestInit = {}): Promise<Response> {
  const response = await fetchInTime(url, init);
  if (response.status === 503) {
    const body = await readJsonCopy(response);
    if (isSystemMaintenanceErrorResponse(body)) announceMaintenance(body.maintenance);
  }
  return response;
}

async function fetchInTime(
  url: string,
  { timeoutMs = ANSWER_WAIT_MS, signal, ...init }: MobileApiRequestInit,
): Promise<Response> {
  const overdue = new AbortController();
  const timer = setTimeout(() => overdue.abort(new RequestTimeoutError()), timeoutMs);
  try {
    return await privacyNetworkFetch(url, {
      ...init,
      ...forbidCaching(init.headers),
      signal: signal ? AbortSignal.any([signal, overdue.signal]) : overdue.signal,
    });
  } finally {
    clearTimeout(timer);
  }
}

/** Browsers obey the mode, and would ask another origin's leave for the header. Phones know only the header. */
function forbidCaching(given: RequestInit['headers']): Pick<RequestInit, 'cache' | 'headers'> {
  if (Platform.OS === 'web') return { cache: 'no-store' };
  const headers = new Headers(given);
  headers.set('Cache-Control', 'no-store');
  return { headers };
}

/** The refusal's body, whatever the server sent; the response can still be read. */
export async function readApiErrorBody(response: Response): Promise<ApiErrorBody> {
  const body = await readJsonCopy(response);
  if (typeof body !== 'object' || body === null) return {};
  const { message, code, retryAfter } = body as Record<string, unknown>;
  return {
    message: typeof message === 'string' ? message : undefined,
    code: typeof code === 'string' ? code : undefined,
    retryAfter: typeof retryAfter === 'string' || typeof retryAfter === 'number' ? retryAfter : undefined,
  };
}

async function readJsonCopy(response: Response): Promise<unknown> {
  return response
    .clone()
    .json()
    .catch(() => undefined);
}

function announceMaintenance(status: Parameters<typeof publishSystemMaintenanceStatus>[0]) {
  try {
    publishSystemMaintenanceStatus(status);
  } catch {
    // A listener's fault must not cost the caller its answer.
  }
}
