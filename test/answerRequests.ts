export type SentRequest = { method: string; url: string; headers: Record<string, string>; body: unknown };

type Answer = Response | { status?: number; body?: unknown };

/**
 * Puts a scripted server behind `fetch` and gives the log of what it was sent. An answer that is a promise
 * comes late; one that throws stands for a lost connection.
 */
export function answerRequests(answer: (request: SentRequest) => Answer | Promise<Answer>): SentRequest[] {
  const requests: SentRequest[] = [];
  globalThis.fetch = async (url, init) => {
    const request = {
      method: init?.method ?? 'GET',
      url: String(url),
      headers: Object.fromEntries(new Headers(init?.headers).entries()),
      body: typeof init?.body === 'string' ? JSON.parse(init.body) : init?.body,
    };
    requests.push(request);
    const given = await Promise.race([answer(request), waitForAbort(init?.signal)]);
    if (given instanceof Response) return given;
    return new Response(JSON.stringify(given.body ?? {}), { status: given.status ?? 200 });
  };
  return requests;
}

function waitForAbort(signal?: AbortSignal | null): Promise<never> {
  return new Promise((_resolve, reject) => {
    const fail = () => reject(new Error('fetch failed: The operation was aborted.'));
    if (signal?.aborted) fail();
    signal?.addEventListener('abort', fail);
  });
}
