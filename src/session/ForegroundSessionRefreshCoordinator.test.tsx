import { QueryClientProvider, useQuery } from '@tanstack/react-query';
import { act, render, screen } from '@testing-library/react-native';
import { AppState, Text } from 'react-native';
import { Provider } from 'react-redux';
import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { answerRequests } from '../../test/answerRequests';
import { loginWithInternalCode, logoutAuth } from './authActions';
import { ForegroundSessionRefreshCoordinator } from './ForegroundSessionRefreshCoordinator';
import { queryClient } from './queryClient';
import { store } from './sessionStore';

function ExamPapers() {
  const papers = useQuery({
    queryKey: ['exam-papers', 'list'],
    queryFn: async () => (await fetch('https://server.test/exam-papers')).text(),
  });
  return <Text>{papers.data ? '试卷' : '加载中'}</Text>;
}

test('coming back refreshes the session, then the exam papers in use, and nothing for a guest', async () => {
  unlockPrivacyNetworkForSession();
  let comeBack = () => {};
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_type, listener) => {
    comeBack = () => listener('active');
    return { remove: () => (comeBack = () => {}) };
  });
  const requests = answerRequests(() => ({ body: { accessToken: 'token', user: { id: 'anna' } } }));
  const sentPaths = () => requests.splice(0).map(({ url }) => url.replace(/.*(?=\/(auth|exam))/, ''));

  await store.dispatch(loginWithInternalCode({ code: 'MULANYUSHE202701', idempotencyKey: 'key' }));
  render(
    <Provider store={store}>
      <QueryClientProvider client={queryClient}>
        <ForegroundSessionRefreshCoordinator />
        <ExamPapers />
      </QueryClientProvider>
    </Provider>,
  );
  await screen.findByText('试卷');
  sentPaths();

  await act(async () => comeBack());
  expect(sentPaths()).toEqual(['/auth/me', '/exam-papers']);

  await act(async () => void (await store.dispatch(logoutAuth())));
  sentPaths();
  await act(async () => comeBack());
  expect(sentPaths()).toEqual([]);
});
