import { failOnAbort, runWithDeadline } from './abort';
import { privacyNetworkFetch } from './privacyNetwork';

/** What came back, whatever its status. The text may be read as often as needed. */
export type ServerAnswer = {
  status: number;
  ok: boolean;
  /** Fails if the connection broke in the middle. */
  text: () => Promise<string>;
  json: () => Promise<unknown>;
};

/** From the beginning of the answer to its last letter: long enough for a whole lesson on a weak connection. */
const READING_WAIT_MS = 60_000;

/**
 * A page for browsers comes from whatever stands between the phone and the server. Its own status would mislead: a
 * hotel's friendly page has saved nothing, and a firewall's refusal has ended no session.
 */
const WEB_PAGE = { status: 502, ok: false };

/**
 * Asks for a text, and comes back when the answer begins. On phones nothing else ends a request: they know no time
 * limit, and Android takes an answer that was cancelled for a complete one.
 */
export function fetchServerAnswer(
  url: string,
  { timeoutMs, signal, ...init }: RequestInit & { timeoutMs: number },
): Promise<ServerAnswer> {
  return new Promise((resolve, reject) => {
    const reading = runWithDeadline({ timeoutMs, signal }, async (ending, prolong) => {
      const response = await privacyNetworkFetch(url, { ...init, signal: ending });
      prolong(READING_WAIT_MS);
      const isWebPage = /^text\/html/i.test(response.headers.get('Content-Type') ?? '');
      const { status, ok } = isWebPage ? WEB_PAGE : response;
      resolve({ status, ok, text: () => reading, json: async () => JSON.parse(await reading) });
      return failOnAbort(response.text(), ending);
    });
    reading.catch(reject);
  });
}
