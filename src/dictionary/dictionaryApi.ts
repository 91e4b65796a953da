import { isRecord } from '@/contracts';
import { buildMobileApiUrl } from '@/platform/apiBaseUrl';
import { parseAnswer, type AnswerShape } from '@/session/answerShape';
import { MobileApiError, type ApiRequest } from '@/session/apiClient';
import { mobileApiFetch, readApiErrorBody } from '@/session/mobileApiFetch';
import { RequestTimeoutError } from '@/session/requestErrors';
import type {
  DictionaryAiExplanation,
  DictionaryAiExplanationRequest,
  DictionaryDetailResponse,
  DictionaryGenerationJob,
  DictionaryGenerationRequest,
  DictionaryGenerationRetryRequest,
  DictionaryPhraseDetail,
  DictionarySearchResponse,
} from './dictionaryRecords';

const AI_EXPLANATION_TIMEOUT_MS = 90_000;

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

const DEFINITIONS = { definitions: [{ text: '' }] };
const TRANSLATION = { ...DEFINITIONS, examples: [{ source: '' }], references: [] };
const WORD_MATCH = { entry: { lemma: '', 'translations?': [DEFINITIONS] }, matchedForms: [{}] };
const PHRASE_MATCH = { text: '', normalizedText: '' };
const CHINESE_LOOKUP = { definitions: [''], examples: [{}] };
const FORM_GROUP = {
  'inline?': [{ values: [''] }],
  'table?': { columns: [''], rows: [{ label: '', cells: [] }] },
};
const WORD_DETAIL = {
  lemma: '',
  sections: [{ groups: [FORM_GROUP] }],
  'translations?': [TRANSLATION],
  'reverseTranslations?': [TRANSLATION],
  'relations?': [{ targetLemma: '' }],
  'relatedPhrases?': [{ text: '' }],
  source: { files: [] },
};
const JOB = { id: '', status: '' };

export type DictionarySearchMode = 'word' | 'phrase' | 'chinese';

export function searchGrammarEngineDictionary(
  query: string,
  { mode, signal }: { mode?: DictionarySearchMode; signal?: AbortSignal } = {},
): Promise<DictionarySearchResponse> {
  return lookUp('dictionary_search', '/dictionary/grammarengine/search', {
    query: { q: query, mode },
    signal,
    shape: {
      query: '',
      coverage: {},
      matches: [WORD_MATCH],
      phraseMatches: [PHRASE_MATCH],
      'chineseLookup?': CHINESE_LOOKUP,
    },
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
    shape: { query: '', 'detail?': WORD_DETAIL, 'details?': [WORD_DETAIL] },
  });
}

export function getDictionaryPhraseDetail(
  phraseStableKey: string,
  signal?: AbortSignal,
): Promise<{ phrase: DictionaryPhraseDetail }> {
  return lookUp('dictionary_phrase_detail', '/dictionary/phrases/detail', {
    query: { phraseStableKey },
    signal,
    shape: { phrase: { text: '', examples: [{ source: '' }] } },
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
    shape: {
      status: '',
      'content?': { 'sections?': [{ items: [''] }], 'senseExamples?': [{ sourceText: '', targetText: '' }] },
    },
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

type DictionaryRequest = Omit<ApiRequest, 'headers'>;

async function lookUp<Answer>(
  operation: string,
  path: string,
  { shape, ...request }: DictionaryRequest & { shape: AnswerShape },
): Promise<Answer> {
  const response = await fetchDictionary(path, request);
  const answer = response.ok ? parseAnswer<Answer>(await response.text(), shape) : undefined;
  if (answer !== undefined) return answer;
  const { status } = response;
  throw new MobileDictionaryApiError(`${operation}_failed:${status}`, { status });
}

async function requestDictionaryGeneration(
  path: string,
  request: DictionaryRequest,
): Promise<DictionaryGenerationJob> {
  const response = await fetchDictionary(path, request);
  const job = response.ok && parseAnswer<DictionaryGenerationJob>(await response.clone().text(), JOB);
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
  { method, query, body, accessToken, signal, timeoutMs }: DictionaryRequest,
): Promise<Response> {
  try {
    return await mobileApiFetch(buildMobileApiUrl(path, query), {
      method,
      headers: {
        ...(body !== undefined && { 'Content-Type': 'application/json' }),
        ...(accessToken && { Authorization: `Bearer ${accessToken}` }),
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
