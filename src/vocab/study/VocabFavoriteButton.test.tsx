/*
 * Checks the favourite button together with its hook, a query cache, the session store and
 * answered requests. Each test first sets the answers with `answerRequests`, then renders through
 * `showButton`, then presses and reads the button's label and the recorded requests. The label
 * tells the state: 加入生词本 offers to save, 取消加入生词本 to remove.
 */
import { notifyManager, QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Provider } from 'react-redux';

import { dictionaryQueryKeys } from '@/dictionary';
import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { store } from '@/session/sessionStore';
import { AppToastProvider } from '@/ui/layers/AppToast';
import { LayerHost } from '@/ui/layers/LayerHost';
import { answerRequests } from '../../../test/answerRequests';
import { beLearner } from '../../../test/signIn';
import { VocabFavoriteButton } from './VocabFavoriteButton';

// The cache tells its news outside of React's own updates.
notifyManager.setNotifyFunction(act);

/**
 * Runs a step inside `act` and then waits 20 ms, so that the promises it started and the renders
 * they cause can finish before the test looks at the screen.
 */
const settle = (doSomething = () => {}) =>
  act(async () => {
    doSomething();
    await new Promise((resolve) => setTimeout(resolve, 20));
  });
const press = () => settle(() => fireEvent.press(screen.getByRole('button')));

/** A word of a wordbook. The dictionary's book may have it already, from a wrong answer. */
async function showButton(isInVocabularyBook: boolean) {
  // With an infinite `gcTime` the cache starts no clean-up timers, which could outlive the test.
  const cache = new QueryClient({
    defaultOptions: { queries: { gcTime: Infinity }, mutations: { gcTime: Infinity } },
  });
  // Seeds the status as if the dictionary had been asked already, so the button can start as saved
  // although the wordbook itself has no favourite.
  if (isInVocabularyBook) {
    cache.setQueryData(dictionaryQueryKeys.vocabStatus('word', 'learner', 'ru:дом'), {
      saved: true,
      status: 'saved',
    });
  }
  unlockPrivacyNetworkForSession();
  beLearner();
  render(
    <Provider store={store}>
      <QueryClientProvider client={cache}>
        <LayerHost>
          <AppToastProvider>
            <VocabFavoriteButton
              wordStableKey="ru:дом"
              wordbookFavorite={{ collectionId: 'starter', collectionItemId: 'i7' }}
            />
          </AppToastProvider>
        </LayerHost>
      </QueryClientProvider>
    </Provider>,
  );
  await settle();
}

test('a word that a wrong answer has saved is taken out of the vocabulary book too', async () => {
  const requests = answerRequests(({ url }) => ({
    body: url.includes('/vocab/') ? { saved: false, status: 'removed' } : { favorited: false },
  }));
  await showButton(true);
  expect(screen.getByLabelText('取消加入生词本')).toBeTruthy();
  await press();
  expect(screen.getByLabelText('加入生词本')).toBeTruthy();
  // Lookups are filtered out. The paths are cut at /dictionary, and the order of the two removals
  // counts.
  const removals = requests.filter(({ method }) => method === 'DELETE').map(({ url }) => new URL(url));
  expect(removals.map(({ pathname }) => pathname.split('/dictionary')[1])).toEqual([
    '/vocab/entries',
    '/study/wordbook-favorites',
  ]);
  // Two distinct values: the removals don't share a key, so the second can't pass for a repeat of
  // the first.
  expect(new Set(removals.map(({ searchParams }) => searchParams.get('idempotencyKey'))).size).toBe(2);
});

test('a press that fails changes nothing, and the next one is the same write again', async () => {
  let isBroken = true;
  const requests = answerRequests(({ method }) => {
    if (method === 'GET') return { body: { favorited: false } };
    return isBroken ? { status: 500, body: { message: '稍后再试。' } } : { body: { favorited: true } };
  });
  await showButton(false);
  await press();
  expect(screen.getByLabelText('加入生词本')).toBeTruthy();
  isBroken = false;
  await press();
  expect(screen.getByLabelText('取消加入生词本')).toBeTruthy();
  const [first, second] = requests.filter(({ method }) => method === 'POST');
  // The bodies are compared whole, so the repeat must carry everything the failed POST did.
  expect(second?.body).toEqual(first?.body);
});
