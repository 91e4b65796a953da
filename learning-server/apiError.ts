/** An answer that is a refusal; thrown by an endpoint, sent as {message, code, retryAfter}. */
export class ApiError extends Error {
  constructor(
    readonly status: number,
    message: string,
    readonly code?: string,
    readonly retryAfter?: number,
  ) {
    super(message);
  }
}
