/**
 * One write, however often it is tried, carries one key, by which the server knows a repetition. A fingerprint
 * names the write: its target and its action, as in "word:ru:…:save".
 */
export type RetryableIdempotencyKeySession = {
  getOrCreate: (fingerprint: string) => string;
  /** The write has succeeded: the next one like it gets a new key. After a failure call nothing. */
  complete: (fingerprint: string) => void;
  /** Forgets one key, or all of them. */
  reset: (fingerprint?: string) => void;
};

export function createRetryableIdempotencyKeySession(
  name: string,
  createKey = createSessionKey,
): RetryableIdempotencyKeySession {
  const keys = new Map<string, string>();
  const complete = (fingerprint: string) => void keys.delete(fingerprint);
  return {
    getOrCreate(fingerprint) {
      const key = keys.get(fingerprint) ?? `${name}:${createKey()}`;
      keys.set(fingerprint, key);
      return key;
    },
    complete,
    reset: (fingerprint) => (fingerprint === undefined ? keys.clear() : complete(fingerprint)),
  };
}

/** The time, and eight random digits: what usually follows the name of a write. */
export function createSessionKey(): string {
  return `${Date.now()}:${Math.random().toString(36).slice(2, 10)}`;
}

/** For a write that is never repeated: each attempt is one of its own. `name` says what it does, and to what. */
export function createIdempotencyKey(...name: string[]): string {
  return [...name, Date.now(), Math.random().toString(36).slice(2)].join(':');
}

/**
 * A key means one wish of one learner. Tried again after a failure, the same wish repeats its key; a success ends it.
 * Of one subject only the latest wish has a key: what is asked for instead is a new one, and so is the old wish after
 * that. The subject names the learner too where another may follow on the same page.
 *
 * ```ts
 * wishes.send(paperId, 'add', (idempotencyKey) => addActiveExamPaper(accessToken, { paperId, idempotencyKey }))
 * ```
 */
export type WishKeys = {
  send: <Answer>(
    subject: string,
    wish: string,
    write: (idempotencyKey: string) => Promise<Answer>,
  ) => Promise<Answer>;
  /** The learner begins anew, as by opening a dialog: what failed before is not repeated. */
  forget: () => void;
};

/** `isOver` names failures that end a wish as a success does. */
export function createWishKeys(
  createKey: (subject: string, wish: string) => string,
  isOver: (failure: unknown) => boolean = () => false,
): WishKeys {
  const latest = new Map<string, { wish: string; key: string }>();
  return {
    async send(subject, wish, write) {
      const known = latest.get(subject);
      const sent = known?.wish === wish ? known : { wish, key: createKey(subject, wish) };
      latest.set(subject, sent);
      const end = () => {
        if (latest.get(subject) === sent) latest.delete(subject);
      };
      try {
        const answer = await write(sent.key);
        end();
        return answer;
      } catch (failure) {
        if (isOver(failure)) end();
        throw failure;
      }
    },
    forget: () => latest.clear(),
  };
}
