import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { answerRequests } from '../../test/answerRequests';
import {
  getGrammarEngineAiExplanation,
  getGrammarEngineDictionaryDetail,
  searchGrammarEngineDictionary,
  submitDictionaryWordGeneration,
} from './dictionaryApi';

beforeEach(unlockPrivacyNetworkForSession);

test('a word is asked for by what is known of it', async () => {
  const nothing = { query: '', coverage: { exhaustive: true }, matches: [], phraseMatches: [] };
  const requests = answerRequests(() => ({ body: nothing }));
  await getGrammarEngineDictionaryDetail('кот');
  await getGrammarEngineDictionaryDetail('', { wordStableKey: 'word:1' });
  await searchGrammarEngineDictionary('в конце концов', { mode: 'phrase' });
  const sent = requests.map(({ url }) => new URL(url));
  expect(sent.map(({ searchParams }) => Object.fromEntries(searchParams))).toEqual([
    { q: 'кот' },
    { wordStableKey: 'word:1' },
    { q: 'в конце концов', mode: 'phrase' },
  ]);
});

test('a refused look-up names itself and its status', async () => {
  answerRequests(() => ({ status: 502, body: { message: 'upstream at 10.0.0.3 is gone' } }));
  await expect(searchGrammarEngineDictionary('кот')).rejects.toMatchObject({
    message: 'dictionary_search_failed:502',
    status: 502,
  });
});

test.each([
  { what: 'look-up', ask: () => searchGrammarEngineDictionary('кот'), answer: '{}' },
  { what: 'look-up', ask: () => getGrammarEngineDictionaryDetail('кот'), answer: '<h1>Welcome</h1>' },
  { what: 'generation', ask: () => submitDictionaryWordGeneration({ query: 'кот' }, 'token'), answer: '{}' },
])('a $what answered with $answer has failed', async ({ ask, answer }) => {
  answerRequests(() => new Response(answer));
  await expect(ask()).rejects.toMatchObject({ status: 200, message: expect.stringMatching(/_failed:200$/) });
});

test.each([
  {
    body: { message: '已经有了。', code: 'exists', wordStableKey: 'word:1' },
    error: { message: '已经有了。', code: 'exists', wordStableKey: 'word:1' },
  },
  { body: { message: '' }, error: { message: 'dictionary_generation_failed:409', code: undefined } },
  { body: null, error: { message: 'dictionary_generation_failed:409' } },
])('a refused generation tells: $error.message', async ({ body, error }) => {
  answerRequests(() => new Response(JSON.stringify(body), { status: 409 }));
  await expect(submitDictionaryWordGeneration({ query: 'кот' }, 'token')).rejects.toMatchObject({
    name: 'DictionaryGenerationRequestError',
    status: 409,
    ...error,
  });
});

test.each([
  { first: 'is lost', firstAnswerMs: 100_000, second: {} },
  { first: 'is slow, and a gateway refuses the second', firstAnswerMs: 12_000, second: { status: 504 } },
])('a look-up is answered though its first question $first', async ({ firstAnswerMs, second }) => {
  jest.useFakeTimers();
  const body = { query: '', coverage: { exhaustive: true }, matches: [], phraseMatches: [] };
  const requests = answerRequests(async () => {
    if (requests.length === 2) return { body, ...second };
    await new Promise((resolve) => setTimeout(resolve, firstAnswerMs));
    return { body };
  });
  const note = jest.fn();
  searchGrammarEngineDictionary('кот').then(note, note);
  await jest.advanceTimersByTimeAsync(12_000);
  jest.useRealTimers();
  expect(note).toHaveBeenCalledWith(expect.objectContaining({ matches: [] }));
  expect(requests).toHaveLength(2);
});

describe('a server that keeps silent', () => {
  beforeEach(() => {
    jest.useFakeTimers();
    answerRequests(() => new Promise(() => {}));
  });
  afterEach(() => jest.useRealTimers());

  test('is given up: after a minute, or later for what takes longer', async () => {
    const outcomes: string[] = [];
    const note = (name: string) => (failure: Error) => void outcomes.push(`${name}: ${failure.message}`);
    searchGrammarEngineDictionary('кот').catch(note('search'));
    getGrammarEngineAiExplanation({ wordStableKey: 'word:1' }).catch(note('explanation'));

    await jest.advanceTimersByTimeAsync(59_999);
    expect(outcomes).toEqual([]);
    await jest.advanceTimersByTimeAsync(1);
    expect(outcomes).toEqual(['search: dictionary_request_timeout']);
    await jest.advanceTimersByTimeAsync(30_000);
    expect(outcomes[1]).toBe('explanation: dictionary_request_timeout');
  });

  test('is no failure when the learner has moved on', async () => {
    const controller = new AbortController();
    const search = searchGrammarEngineDictionary('кот', { signal: controller.signal });
    controller.abort();
    await expect(search).rejects.toMatchObject({ name: 'AbortError' });
    expect(jest.getTimerCount()).toBe(0);
  });
});
