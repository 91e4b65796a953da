import type { FastifyInstance } from 'fastify';

export type LoggedRequest = {
  method: string;
  /** Path below the API base, query included: "/auth/me?x=1". */
  path: string;
  headers: Record<string, string | string[] | undefined>;
  body: unknown;
};

/** What a test may put in place of an endpoint's own answer. */
export type ForcedAnswer =
  | { kind: 'answer'; status: number; body?: unknown; headers?: Record<string, string> }
  /** The endpoint itself answers, but only after the wait. */
  | { kind: 'late'; delayMs: number }
  /** The endpoint itself answers, but only then. */
  | { kind: 'held'; until: Promise<unknown> }
  /** No answer until the server closes. */
  | { kind: 'hang' }
  /** The connection breaks without an answer. */
  | { kind: 'drop' };

export type CallPattern = {
  method?: string;
  /** A path below the API base without its query, or a pattern on it. */
  path: string | RegExp;
};

type Rule = { pattern: CallPattern; answer: ForcedAnswer; remaining: number };

export type ForcedAnswers = ReturnType<typeof createForcedAnswers>;

export function createForcedAnswers() {
  const rules: Rule[] = [];
  /** The newest rule for a call wins; it is used up after `times` calls (default: never). Returns its removal. */
  const force = (pattern: CallPattern, answer: ForcedAnswer, times = Infinity): (() => void) => {
    const rule = { pattern, answer, remaining: times };
    rules.unshift(rule);
    return () => void (rule.remaining = 0);
  };
  return {
    force,
    /** Keeps the endpoint's own answers back. Returns what lets them go. */
    hold(pattern: CallPattern, times?: number): () => void {
      let letGo = () => {};
      force(pattern, { kind: 'held', until: new Promise<void>((resolve) => (letGo = resolve)) }, times);
      return letGo;
    },
    take(method: string, path: string): ForcedAnswer | undefined {
      const rule = rules.find((each) => each.remaining > 0 && matches(each.pattern, method, path));
      if (rule) rule.remaining -= 1;
      return rule?.answer;
    },
  };
}

function matches({ method, path }: CallPattern, calledMethod: string, calledPath: string): boolean {
  if (method && method.toUpperCase() !== calledMethod) return false;
  return typeof path === 'string' ? path === calledPath : path.test(calledPath);
}

/** More than any test looks back on. */
const LOG_LIMIT = 5_000;

/** Logs the latest calls and lets a forced answer stand in for the endpoint's own. */
export function observeRequests(
  app: FastifyInstance,
  basePath: string,
  log: LoggedRequest[],
  forced: ForcedAnswers,
): void {
  app.addHook('preHandler', async (request, reply) => {
    if (request.method === 'OPTIONS') return;
    const path = request.url.startsWith(basePath) ? request.url.slice(basePath.length) : request.url;
    log.push({ method: request.method, path, headers: { ...request.headers }, body: request.body });
    if (log.length > LOG_LIMIT) log.shift();

    const answer = forced.take(request.method, path.split('?')[0] ?? '');
    switch (answer?.kind) {
      case 'answer':
        return reply
          .code(answer.status)
          .headers(answer.headers ?? {})
          .send(answer.body ?? null);
      case 'late':
        await new Promise((resolve) => setTimeout(resolve, answer.delayMs));
        return;
      case 'held':
        await answer.until;
        return;
      case 'hang':
        reply.hijack();
        return reply;
      case 'drop':
        reply.hijack();
        request.raw.socket.destroy();
        return reply;
    }
  });
}
