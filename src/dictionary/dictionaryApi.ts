import * as v from 'valibot';
import { isRecord } from '@/contracts';
import { RequestTimeoutError } from '@/platform/network/abort';
import { buildMobileApiUrl } from '@/platform/network/apiBaseUrl';
import type { ServerAnswer } from '@/platform/network/serverAnswer';
import { maybe, parseAnswer } from '@/session/answers';
import { MobileApiError, type ApiRequest } from '@/session/apiClient';
import { mobileApiFetch, readApiErrorBody } from '@/session/mobileApiFetch';
import {
  ChineseHeadwordLookup,
  DictionaryAiExplanation,
  type DictionaryAiExplanationRequest,
  DictionaryDetailResponse,
  DictionaryGenerationJob,
  type DictionaryGenerationRequest,
  type DictionaryGenerationRetryRequest,
  DictionaryPhraseDetail,
  DictionarySearchResponse,
} from './dictionaryRecords';

/** Rare words take the server long to find. */
const LOOK_UP_TIMEOUT_MS = 60_000;
const AI_EXPLANATION_TIMEOUT_MS = 90_000;

/** After that, the same is asked once more: a weak connection may have lost the question. */
const LONGEST_SILENCE_MS = 10_000;

/** A look-up that the server refused; or that it left unanswered too long: then with the status 0. */
export class MobileDictionaryApiError extends MobileApiError {}

/** A missing entry can't be made. The server may name the entry that exists already. */
export class DictionaryGenerationRequestError extends MobileApiError {
  readonly name = 'DictionaryGenerationRequestError';
  readonly wordStableKey?: string;
  readonly phraseStableKey?: string;

  constructor(
    message: string,
    particulars: ConstructorParameters<typeof MobileApiError>[1],
    { wordStableKey, phraseStableKey }: Record<string, unknown>,
  ) {
    super(message, particulars);
    if (typeof wordStableKey === 'string') this.wordStableKey = wordStableKey;
    if (typeof phraseStableKey === 'string') this.phraseStableKey = phraseStableKey;
  }
}

export type DictionarySearchMode = 'word' | 'phrase' | 'chinese';

export function searchGrammarEngineDictionary(
  query: string,
  { mode, signal }: { mode?: DictionarySearchMode; signal?: AbortSignal } = {},
): Promise<DictionarySearchResponse> {
  const headword = v.fallback(v.string(), query);
  const chineseLookup = v.object({ ...ChineseHeadwordLookup.entries, headword });
  return lookUp('dictionary_search', '/dictionary/grammarengine/search', {
    query: { q: query, mode },
    signal,
    schema: v.object({ ...DictionarySearchResponse.entries, chineseLookup: maybe(chineseLookup) }),
  });
}

/** A word by its text, its key, or both. */
export function getGrammarEngineDictionaryDetail(
  query: string,
  { wordStableKey, signal }: { wordStableKey?: string; signal?: AbortSignal } = {},
): Promise<DictionaryDetailResponse> {
  return lookUp('dictionary_detail', '/dictionary/grammarengine/detail', {
    query: { q: query || undefined, wordStableKey: wordStableKey || undefined },
    signal,
    schema: DictionaryDetailResponse,
  });
}

export function getDictionaryPhraseDetail(
  phraseStableKey: string,
  signal?: AbortSignal,
): Promise<{ phrase: DictionaryPhraseDetail }> {
  const phrase = v.object({
    ...DictionaryPhraseDetail.entries,
    phraseStableKey: v.fallback(v.string(), phraseStableKey),
  });
  return lookUp('dictionary_phrase_detail', '/dictionary/phrases/detail', {
    query: { phraseStableKey },
    signal,
    schema: v.object({ phrase }),
  });
}

export function getGrammarEngineAiExplanation(
  body: DictionaryAiExplanationRequest,
  accessToken?: string | null,
  signal?: AbortSignal,
): Promise<DictionaryAiExplanation> {
  return lookUp('dictionary_ai_explanation', '/dictionary/grammarengine/ai-explanation', {
    method: 'POST',
    body,
    accessToken,
    signal,
    timeoutMs: AI_EXPLANATION_TIMEOUT_MS,
    schema: DictionaryAiExplanation,
  });
}

export const {
  submit: submitDictionaryWordGeneration,
  getStatus: getDictionaryWordGenerationStatus,
  retry: retryDictionaryWordGeneration,
} = createGenerationClient('/dictionary/grammarengine/generations');

export const {
  submit: submitDictionaryPhraseGeneration,
  getStatus: getDictionaryPhraseGenerationStatus,
  retry: retryDictionaryPhraseGeneration,
} = createGenerationClient('/dictionary/phrases/generations');

function createGenerationClient(path: string) {
  return {
    submit: (body: DictionaryGenerationRequest, accessToken: string, signal?: AbortSignal) =>
      requestDictionaryGeneration(path, { method: 'POST', body, accessToken, signal }),
    getStatus: (id: string, accessToken: string, signal?: AbortSignal) =>
      requestDictionaryGeneration(`${path}/status`, { query: { id }, accessToken, signal }),
    retry: (id: string, body: DictionaryGenerationRetryRequest, accessToken: string) =>
      requestDictionaryGeneration(`${path}/retry`, { method: 'POST', query: { id }, body, accessToken }),
  };
}

async function lookUp<Answer>(
  operation: string,
  path: string,
  { schema, ...request }: ApiRequest & { schema: v.GenericSchema<unknown, Answer> },
): Promise<Answer> {
  const ask = () => fetchDictionary(path, request);
  const response = await (request.method ? ask() : askTwice(ask));
  const answer = response.ok ? parseAnswer(await response.text(), schema) : undefined;
  if (answer !== undefined) return answer;
  const { status } = response;
  throw new MobileDictionaryApiError(`${operation}_failed:${status}`, { status });
}

/**
 * Whichever answer comes first counts. That the second question fails says nothing: the answer to the first may still be
 * on its way.
 */
async function askTwice(ask: () => Promise<ServerAnswer>): Promise<ServerAnswer> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const secondAnswer = new Promise<ServerAnswer>((resolve) => {
    const takeAnswer = (answer: ServerAnswer) => answer.status < 500 && resolve(answer);
    timer = setTimeout(() => void ask().then(takeAnswer, () => {}), LONGEST_SILENCE_MS);
  });
  return Promise.race([ask(), secondAnswer]).finally(() => clearTimeout(timer));
}

async function requestDictionaryGeneration(
  path: string,
  request: ApiRequest,
): Promise<DictionaryGenerationJob> {
  const headers = { 'Content-Type': 'application/json' };
  const response = await fetchDictionary(path, { ...request, headers });
  const job = response.ok && parseAnswer(await response.text(), DictionaryGenerationJob);
  if (job) return job;

  const { status } = response;
  const { message, code } = await readApiErrorBody(response);
  const body: unknown = await response.json().catch(() => undefined);
  throw new DictionaryGenerationRequestError(
    message || `dictionary_generation_failed:${status}`,
    { status, code },
    isRecord(body) ? body : {},
  );
}

/** The token is a plain header: the dictionary serves guests too, so a refusal doesn't end the session. */
async function fetchDictionary(
  path: string,
  { method, query, body, headers, accessToken, signal, timeoutMs = LOOK_UP_TIMEOUT_MS }: ApiRequest,
): Promise<ServerAnswer> {
  try {
    return await mobileApiFetch(buildMobileApiUrl(path, query), {
      method,
      headers: {
        ...(body !== undefined && { 'Content-Type': 'application/json' }),
        ...(accessToken && { Authorization: `Bearer ${accessToken}` }),
        ...headers,
      },
      body: body === undefined ? undefined : JSON.stringify(body),
      signal,
      timeoutMs,
    });
  } catch (failure) {
    if (!(failure instanceof RequestTimeoutError)) throw failure;
    throw new MobileDictionaryApiError('dictionary_request_timeout', { status: 0, code: 'request-timeout' });
  }
}
