import { isSystemMaintenanceErrorResponse } from '@/contracts';
import { privacyNetworkFetch } from '@/platform/privacyNetwork';
import { publishSystemMaintenanceStatus } from './eventChannels';

/** What the server says of a refusal. `message` is written for people, `code` for programs. */
export type ApiErrorBody = { message?: string; code?: string; retryAfter?: string | number };

/** A request to the learning server: never cached, and a maintenance refusal is made known. Any status is an answer. */
export async function mobileApiFetch(url: string, init?: RequestInit): Promise<Response> {
  const response = await privacyNetworkFetch(url, { ...init, cache: 'no-store' });
  if (response.status === 503) {
    const body = await readJsonCopy(response);
    if (isSystemMaintenanceErrorResponse(body)) announceMaintenance(body.maintenance);
  }
  return response;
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
