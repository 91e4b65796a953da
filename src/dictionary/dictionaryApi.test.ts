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

test('a slow look-up still arrives when a gateway refuses the same question asked anew', async () => {
  jest.useFakeTimers();
  const slowAnswer = new Promise<void>((resolve) => setTimeout(resolve, 12_000));
  const nothing = { query: '', coverage: { exhaustive: true }, matches: [], phraseMatches: [] };
  const requests = answerRequests(() =>
    requests.length > 1 ? { status: 504 } : slowAnswer.then(() => ({ body: nothing })),
  );
  const search = searchGrammarEngineDictionary('кот').catch((failure: Error) => failure.message);
  await jest.advanceTimersByTimeAsync(12_000);
  jest.useRealTimers();
  expect(await search).toMatchObject({ matches: [] });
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
