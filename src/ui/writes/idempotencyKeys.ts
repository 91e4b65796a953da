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
