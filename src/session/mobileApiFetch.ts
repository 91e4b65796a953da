import { onlineManager } from '@tanstack/react-query';
import { Platform } from 'react-native';
import { isSystemMaintenanceErrorResponse } from '@/contracts';
import { fetchServerAnswer, type ServerAnswer } from '@/platform/network/serverAnswer';
import { getDetectedSystemMaintenance, publishSystemMaintenanceStatus } from './eventChannels';

/** What the server says of a refusal. `message` is written for people, `code` for programs. */
export type ApiErrorBody = { message?: string; code?: string; retryAfter?: string | number };

/** Until the answer begins. What is only read can be asked for again soon; what is written had better arrive. */
const READ_WAIT_MS = 20_000;
const WRITE_WAIT_MS = 60_000;

export type MobileApiRequestInit = RequestInit & {
  /** For what takes the server longer to answer. */
  timeoutMs?: number;
};

/** A request to the learning server: never cached, and a maintenance refusal is made known. Any status is an answer. */
export async function mobileApiFetch(url: string, init: MobileApiRequestInit = {}): Promise<ServerAnswer> {
  const usualWaitMs = (init.method ?? 'GET') === 'GET' ? READ_WAIT_MS : WRITE_WAIT_MS;
  const answer = await fetchServerAnswer(url, {
    ...init,
    ...forbidCaching(init.headers),
    timeoutMs: init.timeoutMs ?? usualWaitMs,
  });
  // Whatever became of the health probes: the server is there. During maintenance it answers questions about that alone.
  if (answer.ok && !getDetectedSystemMaintenance()?.active) onlineManager.setOnline(true);
  if (answer.status === 503) {
    const body = await answer.json().catch(() => undefined);
    if (isSystemMaintenanceErrorResponse(body)) announceMaintenance(body.maintenance);
  }
  return answer;
}

/** Browsers obey the mode, and would ask another origin's leave for the header. Phones know only the header. */
function forbidCaching(given: RequestInit['headers']): Pick<RequestInit, 'cache' | 'headers'> {
  if (Platform.OS === 'web') return { cache: 'no-store' };
  const headers = new Headers(given);
  headers.set('Cache-Control', 'no-store');
  return { headers };
}

/** What servers and gateways write by themselves, when nobody has written anything for people. */
const STATUS_TEXT =
  /^(bad request|unauthorized|forbidden|not found|too many requests|internal server error|bad gateway|service unavailable|gateway timeout|cannot (get|post|put|patch|delete) .*)\.?$/i;

/** The refusal's body, whatever the server sent. */
export async function readApiErrorBody(answer: ServerAnswer): Promise<ApiErrorBody> {
  const body = await answer.json().catch(() => undefined);
  if (typeof body !== 'object' || body === null) return {};
  const { message, code, retryAfter } = body as Record<string, unknown>;
  return {
    message: typeof message === 'string' && !STATUS_TEXT.test(message) ? message : undefined,
    code: typeof code === 'string' ? code : undefined,
    retryAfter: typeof retryAfter === 'string' || typeof retryAfter === 'number' ? retryAfter : undefined,
  };
}

function announceMaintenance(status: Parameters<typeof publishSystemMaintenanceStatus>[0]) {
  try {
    publishSystemMaintenanceStatus(status);
  } catch {
    // A listener's fault must not cost the caller its answer.
  }
}
