import {
  focusManager,
  MutationCache,
  onlineManager,
  QueryCache,
  QueryClient,
  type DefaultError,
  type DefaultedQueryObserverOptions,
  type QueryKey,
  type QueryObserverOptions,
} from '@tanstack/react-query';
import { getTelemetryScreenName, shouldSuppressGlobalQueryError, trackError } from '@/telemetry/telemetry';
import { emitAppError } from './eventChannels';
import { isToldElsewhere, MobileAuthRequiredError, readLearnerMessage } from './requestErrors';
import { getCurrentSession } from './storedSession';

type Hints = Record<string, unknown>;

/** What a query or mutation may say of itself. */
export type QueryMeta = {
  /** The screen shows the failure itself: no toast. */
  suppressGlobalError?: boolean;
  /** The query is sent again by itself: of failures in a row, only the first is told. */
  isRepeated?: boolean;
  /** The toast's text for a failure that has no words for learners. */
  failureMessage?: string;
  method?: string;
  status?: number;
  code?: string;
  screenName?: string;
} & Hints;

declare module '@tanstack/react-query' {
  interface Register {
    queryMeta: QueryMeta;
    mutationMeta: QueryMeta;
  }
}

const STALE_AFTER_MS = 120_000;
const HTTP_METHODS = ['DELETE', 'GET', 'HEAD', 'OPTIONS', 'PATCH', 'POST', 'PUT'];

// Only the server's answers and the application state tell whether to send requests. A browser calls itself online
// while the server is out of reach.
onlineManager.setEventListener(() => undefined);
focusManager.setEventListener(() => undefined);

/** Those whose latest answer was a failure. */
const failedQueries = new WeakSet<object>();

/** Those that are being asked again after a failure of which the learner has been told already. */
const quietQueries = new WeakSet<object>();

/** How many healthy probes each has met since its last answer. */
const probesWithoutAnswer = new WeakMap<object, number>();

/** In which session each write began. */
const sessionsOfWrites = new WeakMap<object, number>();

/** After a failed write nobody knows what the server holds. Asks it, and says nothing if that fails too. */
export function refetchQuietly(client: QueryClient, queryKey: QueryKey): void {
  const queries = client.getQueryCache().findAll({ queryKey });
  for (const query of queries) quietQueries.add(query);
  void client.invalidateQueries({ queryKey }).then(() => {
    for (const query of queries) quietQueries.delete(query);
  });
}

/**
 * An outage that was over before a health probe could meet it has left pages with a failure. They ask again, as after a
 * longer one. Not before the next healthy probe: a question whose connection always breaks would never rest.
 */
export function refetchUnanswered(client: QueryClient): void {
  const queries = client.getQueryCache().findAll({
    fetchStatus: 'idle',
    predicate: (query) =>
      isUnanswered(query.state.error) &&
      // A further page waits for the learner.
      !query.state.fetchMeta?.fetchMore &&
      query.observers.some((observer) => observer.shouldFetchOnReconnect()),
  });
  for (const query of queries) {
    const probes = (probesWithoutAnswer.get(query) ?? 0) + 1;
    probesWithoutAnswer.set(query, probes);
    // At the first, second, fourth, eighth …: what goes on failing is to stay readable.
    if (Number.isInteger(Math.log2(probes))) refetchQuietly(client, query.queryKey);
  }
}

/** Nobody has answered, or a gateway in the server's place. */
function isUnanswered(failure: (Error & { status?: number }) | null): boolean {
  return failure !== null && (!failure.status || failure.status >= 502);
}

/** Stands for the learner in the keys of those who ask before the stored session is restored. */
export const UNKNOWN_ASKER_ID = 'not-known-yet';

/**
 * Asks nothing in the name of somebody who isn't known yet: the answer for a guest would be shown to a learner.
 * Whoever asks waits, as for an answer.
 */
class PatientQueryClient extends QueryClient {
  override defaultQueryOptions<
    Answer = unknown,
    Failure = DefaultError,
    Data = Answer,
    Cached = Answer,
    Key extends QueryKey = QueryKey,
    PageParam = never,
  >(
    options:
      | QueryObserverOptions<Answer, Failure, Data, Cached, Key, PageParam>
      | DefaultedQueryObserverOptions<Answer, Failure, Data, Cached, Key>,
  ): DefaultedQueryObserverOptions<Answer, Failure, Data, Cached, Key> {
    const whole = super.defaultQueryOptions(options);
    return whole.queryKey?.includes(UNKNOWN_ASKER_ID) ? { ...whole, enabled: false } : whole;
  }

  /** Reads wait for what this gives. Writes that were held back go out one after another, which may take long. */
  override async resumePausedMutations(): Promise<void> {
    void super.resumePausedMutations();
  }
}

export const queryClient = new PatientQueryClient({
  queryCache: new QueryCache({
    onSuccess(_answer, query) {
      failedQueries.delete(query);
      probesWithoutAnswer.delete(query);
    },
    onError(failure, query) {
      const isTold = quietQueries.has(query) || (query.meta?.isRepeated && failedQueries.has(query));
      if (!isTold) reportFailure(failure, query.meta);
      failedQueries.add(query);
    },
  }),
  mutationCache: new MutationCache({
    onMutate: (_variables, mutation) => void sessionsOfWrites.set(mutation, getCurrentSession()),
    onError(failure, _variables, _result, mutation) {
      // Who has signed in since didn't ask for it.
      if (sessionsOfWrites.get(mutation) === getCurrentSession()) reportFailure(failure, mutation.meta);
    },
  }),
  defaultOptions: {
    queries: {
      // Once more, unless the session has ended: its token would only be refused again.
      retry: (failures, failure) => failures < 1 && !(failure instanceof MobileAuthRequiredError),
      staleTime: STALE_AFTER_MS,
    },
    // What is asked may wait for the server. A press may not: carried out minutes later, it would surprise its learner.
    mutations: { networkMode: 'always' },
  },
});

/**
 * Begins the keys of what a page leaves for its next visit, such as half an essay. Nothing asks for it. It stays also
 * when the server ends the session, and `useKeptWork` brings it over the end of the application. The next version will
 * find it too: work that takes another form needs another key.
 */
export const KEPT_KEY = 'kept';
queryClient.setQueryDefaults([KEPT_KEY], { gcTime: Infinity });

/** Signing out leaves nothing of the learner's in memory. All keys name their learner. */
export function forgetLearner(userId: string): void {
  queryClient.removeQueries({ predicate: ({ queryKey }) => queryKey.includes(userId) });
  const mutations = queryClient.getMutationCache();
  const theirs = mutations.findAll({
    predicate: ({ options }) => options.mutationKey?.includes(userId) ?? false,
  });
  for (const mutation of theirs) mutations.remove(mutation);
}

/** Drops all that anybody has asked the server. What learners have left half done is their own, and stays. */
export function forgetAnswers(): void {
  queryClient.removeQueries({ predicate: ({ queryKey }) => queryKey[0] !== KEPT_KEY });
  queryClient.getMutationCache().clear();
}

/** Every failure that no screen shows itself reaches the learner here, once. */
function reportFailure(failure: unknown, meta?: QueryMeta): void {
  if (shouldSuppressGlobalQueryError(meta)) return;
  if (isToldElsewhere(failure)) return;

  emitAppError({
    cause: failure,
    message: readLearnerMessage(failure) || meta?.failureMessage || '请求失败，请稍后重试。',
    scope: 'mobile-query-error',
  });
  trackError({
    error: new Error('Query request failed'),
    severity: 'network',
    ...getQueryErrorTelemetryContext(failure, meta),
  });
}

/** What telemetry may know of a failed request: nothing that a person has written. */
export function getQueryErrorTelemetryContext(failure: unknown, meta: unknown) {
  const failureHints = asHints(failure);
  const metaHints = asHints(meta);
  const hint = (name: string) => metaHints[name] ?? failureHints[name];

  const method = readToken(hint('method'))?.toUpperCase();
  const status = readStatus(hint('status'));
  const code = readToken(hint('code'));
  const screenName = readToken(metaHints.screenName) ?? getTelemetryScreenName();
  return {
    properties: {
      ...(method && HTTP_METHODS.includes(method) && { method }),
      ...(status && { status }),
      ...(code && { code }),
    },
    ...(screenName && { screenName }),
  };
}

function asHints(value: unknown): Hints {
  return typeof value === 'object' && value !== null ? (value as Hints) : {};
}

function readToken(value: unknown): string | undefined {
  const text = typeof value === 'string' ? value.trim() : '';
  return /^[a-z\d][\w.-]{0,127}$/i.test(text) ? text : undefined;
}

function readStatus(value: unknown): number | undefined {
  const status = typeof value === 'string' && /^\d{3}$/.test(value) ? Number(value) : value;
  return Number.isInteger(status) && Number(status) >= 100 && Number(status) <= 599
    ? Number(status)
    : undefined;
}
