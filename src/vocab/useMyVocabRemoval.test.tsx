import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { PropsWithChildren } from 'react';
import { Provider } from 'react-redux';

import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { queryClient } from '@/session/queryClient';
import { store } from '@/session/sessionStore';
import { AppToastProvider } from '@/ui/layers/AppToast';
import { answerRequests } from '../../test/answerRequests';
import { beLearner } from '../../test/signIn';
import { getEntryText } from './myVocabLists';
import { useMyVocabEntries } from './useMyVocabEntries';
import { useMyVocabRemoval } from './useMyVocabRemoval';

const Application = ({ children }: PropsWithChildren) => (
  <Provider store={store}>
    <QueryClientProvider client={queryClient}>
      <AppToastProvider>{children}</AppToastProvider>
    </QueryClientProvider>
  </Provider>
);

// Its timers would keep the process alive.
afterAll(() => queryClient.clear());

test('while a long list is read anew, the next entry can be removed, and none comes back', async () => {
  unlockPrivacyNetworkForSession();
  beLearner();
  let words = ['дом', 'сад', 'лес'];
  let finishReading = () => {};
  let isRead = Promise.resolve();
  answerRequests(async ({ method, url }) => {
    if (method === 'DELETE') {
      words = words.filter((word) => !decodeURIComponent(url).includes(word));
      return { body: { saved: false } };
    }
    // As the server knows it now, however late it arrives.
    const items = words.map((lemma) => ({ wordStableKey: lemma, lemma, partOfSpeech: 'noun' }));
    await isRead;
    return { body: { items } };
  });
  const { result } = renderHook(
    () => ({
      entries: useMyVocabEntries('dictionary', 'default').entries,
      removal: useMyVocabRemoval(() => {}),
    }),
    { wrapper: Application },
  );
  const expectWords = (expected: string[]) =>
    waitFor(() => expect(result.current.entries.map(getEntryText)).toEqual(expected));
  const removeFirst = () => act(() => result.current.removal.remove(result.current.entries[0]!));
  await expectWords(['дом', 'сад', 'лес']);

  isRead = new Promise((resolve) => {
    finishReading = resolve;
  });
  removeFirst();
  await expectWords(['сад', 'лес']);
  removeFirst();
  await expectWords(['лес']);
  await act(async () => finishReading());
  await waitFor(() => expect(queryClient.isFetching()).toBe(0));
  await expectWords(['лес']);
});
