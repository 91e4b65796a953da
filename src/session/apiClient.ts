import type { GenericSchema } from 'valibot';
import { buildMobileApiUrl } from '@/platform/network/apiBaseUrl';
import { isAbortError } from '@/platform/network/abort';
import type { ServerAnswer } from '@/platform/network/serverAnswer';
import { parseAnswer } from './answers';
import { authenticatedFetch } from './authenticatedFetch';
import {
  mobileApiFetch,
  readApiErrorBody,
  type ApiErrorBody,
  type MobileApiRequestInit,
} from './mobileApiFetch';
import { MobileAuthRequiredError } from './requestErrors';

type Particulars = Omit<ApiErrorBody, 'message'> & {
  /** The HTTP status; 0 when no answer came. */
  status: number;
  cause?: unknown;
};

/** Why a request failed. Each feature's client throws a class of its own, derived from this one. */
export class MobileApiError extends Error {
  readonly status: number;
  /** "network-error" when no answer came, else what the server said. Decide by this, not by the message. */
  readonly code?: string;
  readonly retryAfter?: ApiErrorBody['retryAfter'];

  constructor(message: string, { status, code, retryAfter, cause }: Particulars) {
    super(message, { cause });
    this.status = status;
    this.code = code;
    this.retryAfter = retryAfter;
  }
}

export type ApiClientOptions = {
  errorClass: new (message: string, particulars: Particulars) => MobileApiError;
  /** For when no answer came. A client without this text lets such failures pass as they are. */
  noAnswerMessage?: string | ((url: string) => string);
  /** For a refusal that brings no message of its own. */
  refusalMessage: string;
};

export type ApiRequest = {
  method?: 'GET' | 'POST' | 'PATCH' | 'PUT' | 'DELETE';
  /** Parameters without a value are left out. */
  query?: Parameters<typeof buildMobileApiUrl>[1];
  /** Sent as JSON. */
  body?: unknown;
  headers?: Record<string, string>;
  /** Signs the request. When the server refuses the token, the session ends. */
  accessToken?: string | null;
  signal?: AbortSignal;
} & Pick<MobileApiRequestInit, 'timeoutMs'>;

/**
 * The requests of one feature, with its texts and its error class:
 *
 * ```ts
 * export class MobileNoticeApiError extends MobileApiError {}
 *
 * const noticeApi = createApiClient({
 *   errorClass: MobileNoticeApiError,
 *   noAnswerMessage: '无法连接公告服务，请稍后重试。',
 *   refusalMessage: '公告加载失败，请稍后重试。',
 * });
 *
 * export function fetchNotices(signal?: AbortSignal) {
 *   return noticeApi.fetchJson('/notices', { signal, schema: v.object({ items: listOf(Notice) }) });
 * }
 * ```
 *
 * An ended session and a cancelled request pass unchanged: neither is the feature's failure.
 */
export function createApiClient({ errorClass: Failure, noAnswerMessage, refusalMessage }: ApiClientOptions) {
  function explainNoAnswer(failure: unknown, url: string): unknown {
    const passes = failure instanceof MobileAuthRequiredError || isAbortError(failure);
    if (passes || noAnswerMessage === undefined) return failure;
    const message = typeof noAnswerMessage === 'string' ? noAnswerMessage : noAnswerMessage(url);
    return new Failure(message, { status: 0, code: 'network-error', cause: failure });
  }

  /** For answers whose body doesn't matter, or is no JSON. */
  async function fetchAnswer(path: string, request: ApiRequest = {}): Promise<ServerAnswer> {
    const { method, query, body, headers, accessToken, signal, timeoutMs } = request;
    const url = buildMobileApiUrl(path, query);
    const init: MobileApiRequestInit = {
      method,
      signal,
      timeoutMs,
      headers: body === undefined ? headers : { 'Content-Type': 'application/json', ...headers },
      body: body === undefined ? undefined : JSON.stringify(body),
    };

    let response: ServerAnswer;
    try {
      response = await (accessToken ? authenticatedFetch(accessToken, url, init) : mobileApiFetch(url, init));
    } catch (failure) {
      throw explainNoAnswer(failure, url);
    }
    if (response.ok) return response;

    const { message, code, retryAfter } = await readApiErrorBody(response);
    throw new Failure(message || refusalMessage, { status: response.status, code, retryAfter });
  }

  /** An answer that doesn't fit its schema is a failure like any other. */
  async function fetchJson<Answer>(
    path: string,
    { schema, ...request }: ApiRequest & { schema: GenericSchema<unknown, Answer> },
  ): Promise<Answer> {
    const response = await fetchAnswer(path, request);
    const text = await response.text().catch((failure: unknown) => {
      // The connection broke in the middle of the answer.
      throw explainNoAnswer(failure, buildMobileApiUrl(path, request.query));
    });
    const answer = parseAnswer(text, schema);
    if (answer !== undefined) return answer;
    throw new Failure(refusalMessage, { status: response.status, code: 'invalid-answer' });
  }

  return { fetchAnswer, fetchJson };
}
