/*
 * Posts a content correction and turns a failed request or a refusal into one kind of error, whose
 * message is worded for the learner. `send` covers the case where no answer came at all.
 * `submitContentCorrection` handles the answers: success returns nothing, and a refusal takes the
 * server's message or else one chosen by the status.
 */
import { buildMobileApiUrl } from '@/platform/network/apiBaseUrl';
import type { ServerAnswer } from '@/platform/network/serverAnswer';
import { MobileApiError } from '@/session/apiClient';
import { mobileApiFetch } from '@/session/mobileApiFetch';
import type { ContentCorrectionSubmission } from './contentCorrections';

/**
 * Carries the HTTP status of the refusal, or 0 when the request itself failed.
 */
export class MobileContentCorrectionApiError extends MobileApiError {}

/** Files a report. The token is a plain header: an account that may not report stays signed in. */
export async function submitContentCorrection(
  accessToken: string,
  submission: ContentCorrectionSubmission,
): Promise<void> {
  const response = await send(accessToken, submission);
  if (response.ok) return;
  const { status } = response;
  // A refusal need not hold JSON. A body that cannot be parsed becomes undefined, so the status
  // still yields a message.
  const body = await response.json().catch(() => undefined);
  throw new MobileContentCorrectionApiError(readMessage(body) ?? getRefusalMessage(status), { status });
}

async function send(accessToken: string, submission: ContentCorrectionSubmission): Promise<ServerAnswer> {
  try {
    // The `await` is needed: without it a rejected request would slip past this catch.
    return await mobileApiFetch(buildMobileApiUrl('/content-corrections'), {
      method: 'POST',
      headers: { Authorization: `Bearer ${accessToken}`, 'Content-Type': 'application/json' },
      body: JSON.stringify(submission),
    });
  } catch (cause) {
    const particulars = { status: 0, code: 'network-error', cause };
    throw new MobileContentCorrectionApiError('网络连接异常，请稍后重试。', particulars);
  }
}

/** The server sends one message, or a list of what it found wrong. */
function readMessage(body: unknown): string | undefined {
  // A single message and a list both become a list, and the first text that is not blank wins: ["
  // ", " 说明太短。 "] gives «说明太短。».
  const message = (body as { message?: unknown } | null | undefined)?.message;
  return [message]
    .flat()
    .map((text) => (typeof text === 'string' ? text.trim() : ''))
    .find(Boolean);
}

/**
 * Used only when the server sent no readable message of its own.
 */
function getRefusalMessage(status: number): string {
  if (status === 401 || status === 403) return '当前账号无权提交此内容纠错。';
  if (status === 404) return '纠错内容已更新或不存在，请返回后重试。';
  return '纠错提交失败，请稍后重试。';
}
