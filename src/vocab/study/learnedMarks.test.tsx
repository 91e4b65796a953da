import { QueryClientProvider, QueryObserver } from '@tanstack/react-query';
import { act, render } from '@testing-library/react-native';
import { Provider } from 'react-redux';

import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { emitServerHealthy } from '@/session/eventChannels';
import { queryClient } from '@/session/queryClient';
import { store } from '@/session/sessionStore';
import { answerRequests } from '../../../test/answerRequests';
import { beGuest, beLearner } from '../../../test/signIn';
import { buildActiveWordbooksQuery } from '../vocabQueries';
import { sendLearnedMark } from './learnedMarks';
import { LearnedMarksCoordinator } from './LearnedMarksCoordinator';

const learner = { userId: 'learner', accessToken: 'token' };

const settle = () => act(() => new Promise((resolve) => setTimeout(resolve, 50)));

function learn(collectionItemId: string, collectionId = 'starter') {
  const idempotencyKey = `dictation-learned:${collectionItemId}`;
  const request = { collectionId, collectionItemId, wordStableKey: null, idempotencyKey };
  sendLearnedMark(queryClient, { learner, source: {}, request }, {});
}

/** Gives the log of the words that the server was told of. */
function answerMarks(answer: () => { status?: number; code?: string; html?: string }) {
  const told: string[] = [];
  const requests = answerRequests(({ url, body }) => {
    if (!url.endsWith('/learned')) return { body: { items: [] } };
    const { collectionId, collectionItemId } = body as Record<string, string>;
    told.push(`${collectionId} ${collectionItemId}`);
    const { status, code, html } = answer();
    if (status === 0) throw new TypeError('Network request failed');
    if (html) return new Response(html, { status, headers: { 'Content-Type': 'text/html' } });
    return { status, body: { learned: true, code } };
  });
  return { told, requests };
}

beforeEach(async () => {
  unlockPrivacyNetworkForSession();
  beLearner();
  render(
    <Provider store={store}>
      <QueryClientProvider client={queryClient}>
        <LearnedMarksCoordinator />
      </QueryClientProvider>
    </Provider>,
  );
  await settle();
});

// Its timers would keep the process alive.
afterAll(() => queryClient.clear());

test('words that the server can’t save cost a request each, and are saved after the next that it takes', async () => {
  let isIll = true;
  const { told, requests } = answerMarks(() => ({ status: isIll ? 500 : 200 }));
  const stop = new QueryObserver(queryClient, buildActiveWordbooksQuery(learner)).subscribe(() => {});
  const countListReads = () => requests.filter(({ method }) => method === 'GET').length;
  const words = Array.from({ length: 20 }, (_, place) => `${place}`);
  for (const word of words) {
    learn(word);
    await settle();
  }
  expect(told).toHaveLength(20);
  expect(countListReads()).toBe(1);

  isIll = false;
  learn('last');
  await settle();
  expect(told.slice(20)).toEqual(['last', ...words].map((word) => `starter ${word}`));
  expect(countListReads()).toBe(2);
  stop();
});

test.each([
  { answer: { status: 404 }, toldAgain: [], because: 'the server knows no such word' },
  {
    answer: { status: 404, html: '<html>Not found</html>' },
    toldAgain: ['starter 7', 'family 7'],
    because: 'a gateway’s page says nothing of the word',
  },
  {
    answer: { status: 500, code: 'INTERNAL' },
    toldAgain: ['starter 7', 'family 7'],
    because: 'the server is well again',
  },
  { answer: { status: 0 }, toldAgain: ['starter 7', 'family 7'], because: 'nobody has answered' },
])('after $answer, $toldAgain are told again, since $because', async ({ answer, toldAgain }) => {
  let isThere = false;
  const { told } = answerMarks(() => (isThere ? {} : answer));
  learn('7', 'starter');
  learn('7', 'family');
  await settle();
  isThere = true;
  told.length = 0;
  emitServerHealthy();
  await settle();
  expect(told).toEqual(toldAgain);
});

test('words that were never saved go out when their learner is back, and no others’', async () => {
  const { told } = answerMarks(() => ({ status: 0 }));
  learn('7', 'starter');
  learn('7', 'family');
  await settle();
  told.length = 0;
  await act(() => beGuest());
  emitServerHealthy();
  await act(() => beLearner('other token', 'another'));
  await settle();
  expect(told).toEqual([]);
  await act(() => beLearner('new token'));
  await settle();
  expect(told).toEqual(['starter 7', 'family 7']);
});
