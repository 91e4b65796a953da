import { waitFor } from '@testing-library/react-native';
import { getMobileApiBaseUrl } from '@/platform/network/apiBaseUrl';
import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { secureStore } from '@/platform/storage/secureStore';
import {
  buildDictionaryChineseSearchHistoryItem,
  getDictionarySearchHistory,
  saveDictionarySearchHistoryItem,
} from '@/storage/dictionarySearchHistory';
import { clearHistoriesOf } from '@/storage/histories';
import { listConversations, saveCompletedTurn } from '@/storage/scenarioDialogueHistory';
import {
  clearAccountDeletionCleanupMarker,
  clearAccountDeletionRequest,
  clearAuthTokens,
  readAccountDeletionCleanupMarker,
  readAuthTokens,
  readCachedAuthUser,
  saveAuthTokens,
} from '@/storage/secureRecords';
import { answerRequests } from '../../test/answerRequests';
import {
  deleteAccountAuth,
  hydrateAuth,
  loginWithInternalCode,
  logoutAuth,
  socialAuthorizeWechat,
  updateProfileAuth,
} from './authActions';
import { sessionExpired } from './authSlice';
import { authenticatedFetch } from './authenticatedFetch';
import type { AuthUser } from './authRecords';
import type { AuthState } from './authState';
import { retryPendingAccountDeletionLocalCleanup } from './deletedAccountCleanup';
import { subscribeAuthSessionExpired } from './eventChannels';
import { settleLeftDeletion } from './leftDeletion';
import { KEPT_KEY, queryClient } from './queryClient';
import { store } from './sessionStore';

const anna: AuthUser = {
  id: 'anna',
  businessUserId: '100001',
  displayName: '安娜',
  gender: 'female',
  updatedAt: '2027-01-01T08:00:00Z',
  linkedAuthProviders: ['wechat'],
};
const renamedAnna = { ...anna, displayName: '安雅' };
const boris = { ...anna, id: 'boris', displayName: '鲍里斯' };

const readAuth = (): AuthState => store.getState().auth;
const readStored = async () => ({ ...(await readAuthTokens()), user: await readCachedAuthUser() });

let stopWatching = () => {};
/** What the learner is told of the session's end. */
function watchExpiry(): jest.Mock {
  const showExpiry = jest.fn();
  stopWatching = subscribeAuthSessionExpired(showExpiry);
  return showExpiry;
}
afterEach(() => stopWatching());

beforeEach(async () => {
  unlockPrivacyNetworkForSession();
  await clearAuthTokens();
  store.dispatch(sessionExpired());
});

async function signInAs(user: AuthUser, accessToken: string) {
  answerRequests(() => ({ body: { accessToken, user } }));
  await store.dispatch(loginWithInternalCode({ code: 'MULANYUSHE202701', idempotencyKey: 'key' })).unwrap();
}

describe('restoring the session', () => {
  const lostConnection = () => Promise.reject(new TypeError('Network request failed'));

  test.each([
    { server: 'confirms it', answer: () => ({ body: { user: renamedAnna } }), user: renamedAnna },
    { server: 'is unreachable', answer: lostConnection, user: anna },
    { server: 'is in trouble', answer: () => ({ status: 500 }), user: anna },
    { server: 'refuses it with 401', answer: () => ({ status: 401 }), user: null },
    { server: 'refuses it with 403', answer: () => ({ status: 403 }), user: null },
  ])('when the server $server', async ({ answer, user }) => {
    const showExpiry = watchExpiry();
    await saveAuthTokens({ accessToken: 'token', user: anna });
    answerRequests(answer);
    await store.dispatch(hydrateAuth());

    const identity = { accessToken: user && 'token', user };
    expect(readAuth()).toEqual({ ...identity, hydrated: true, loading: false, error: null });
    expect(await readStored()).toEqual(identity);
    expect(showExpiry).not.toHaveBeenCalled();
  });

  test('does not wait for ever for a server that gives no answer', async () => {
    await saveAuthTokens({ accessToken: 'token', user: anna });
    answerRequests(() => new Promise(() => {}));
    jest.useFakeTimers();
    const restore = store.dispatch(hydrateAuth());
    await jest.advanceTimersByTimeAsync(3_000);
    jest.useRealTimers();
    await restore;
    expect(readAuth()).toMatchObject({ accessToken: 'token', user: anna, hydrated: true });
  });

  test('without a token, removes the user that was left behind', async () => {
    await saveAuthTokens({ accessToken: '', user: anna });
    const requests = answerRequests(() => ({}));
    await store.dispatch(hydrateAuth());
    expect(await readCachedAuthUser()).toBeNull();
    expect(requests).toEqual([]);
  });

  test('silently shows no progress', async () => {
    await signInAs(anna, 'token');
    answerRequests(() => ({ body: { user: anna } }));
    const seen: boolean[] = [];
    const unsubscribe = store.subscribe(() => seen.push(readAuth().loading));
    await store.dispatch(hydrateAuth({ silent: true }));
    unsubscribe();
    expect(seen).not.toContain(true);
  });

  test.each(['getItem', 'deleteItem'] as const)(
    'silently changes nothing when the secure store’s %s fails',
    async (access) => {
      await signInAs(anna, 'token');
      answerRequests(() => ({ body: { user: anna } }));
      const stuck = jest.spyOn(secureStore, access).mockRejectedValue(new Error('store is locked'));
      await store.dispatch(hydrateAuth({ silent: true }));
      stuck.mockRestore();
      expect(readAuth()).toMatchObject({ accessToken: 'token', user: anna });
    },
  );

  test('tells who comes back to the application that the session has ended', async () => {
    await signInAs(anna, 'token');
    const showExpiry = watchExpiry();
    answerRequests(() => ({ status: 401 }));
    await store.dispatch(hydrateAuth({ silent: true }));
    expect(readAuth().accessToken).toBeNull();
    expect(showExpiry).toHaveBeenCalledWith({ message: '登录状态已失效，请重新登录。' });
  });

  test.each([
    { late: 'confirmation', answer: { body: { user: anna } } },
    { late: 'refusal', answer: { status: 401 } },
  ])('changes nothing when its $late comes after another session began', async ({ answer }) => {
    await signInAs(anna, 'old-token');
    let answerLate = () => {};
    const requests = answerRequests(() => new Promise((resolve) => (answerLate = () => resolve(answer))));
    const restore = store.dispatch(hydrateAuth({ silent: true }));
    await waitFor(() => expect(requests).toHaveLength(1));

    await signInAs(boris, 'new-token');
    answerLate();
    await restore;
    expect(readAuth()).toMatchObject({ accessToken: 'new-token', user: boris });
    expect(await readStored()).toEqual({ accessToken: 'new-token', user: boris });
  });

  test('does not bring back a learner who has signed out', async () => {
    await signInAs(anna, 'token');
    let answerLate = () => {};
    const requests = answerRequests(({ url }) =>
      url.endsWith('/auth/me')
        ? new Promise((resolve) => (answerLate = () => resolve({ body: { user: anna } })))
        : {},
    );
    const restore = store.dispatch(hydrateAuth({ silent: true }));
    await waitFor(() => expect(requests).toHaveLength(1));
    await store.dispatch(logoutAuth());
    answerLate();
    await restore;
    expect(readAuth()).toMatchObject({ accessToken: null, user: null });
    expect(await readStored()).toEqual({ accessToken: null, user: null });
  });
});

test.each([{ user: null }, { user: {} }, {}])('%j is no learner', async (malformed) => {
  await signInAs(anna, 'token');
  answerRequests(() => ({ body: malformed }));
  await store.dispatch(hydrateAuth({ silent: true }));
  await store.dispatch(updateProfileAuth({ displayName: '安雅', birthDate: null, gender: null }));
  expect(readAuth()).toMatchObject({ user: anna, error: '账号请求失败，请稍后重试。' });
  expect(await readStored()).toEqual({ accessToken: 'token', user: anna });
});

describe('signing in', () => {
  test.each([
    { code: 'internal-login-code-invalid', message: '邀请码不存在或已失效。' },
    { code: 'internal-login-rate-limited', message: '尝试过于频繁，请稍后再试。' },
    { code: 'internal-login-unavailable', message: '邀请码暂时无法验证，请稍后再试。' },
  ])('with a code, refused as $code', async ({ code, message }) => {
    answerRequests(() => ({ status: 400, body: { message: 'refused', code, retryAfter: 60 } }));
    const result = await store.dispatch(loginWithInternalCode({ code: 'X', idempotencyKey: 'key' }));
    expect(result.payload).toEqual({ message, code, retryAfter: 60 });
    expect(readAuth()).toMatchObject({ accessToken: null, loading: false, error: message });
  });

  test('with WeChat, when the server wants something else first', async () => {
    const requests = answerRequests(() => ({ body: { status: 'binding_required', session: null } }));
    await store.dispatch(socialAuthorizeWechat({ code: 'wx', idempotencyKey: 'key' }));
    expect(requests[0]?.body).toMatchObject({ code: 'wx', registrationPlatform: 'ios' });
    expect(readAuth()).toMatchObject({ accessToken: null, loading: false, error: null });
    expect(await readAuthTokens()).toEqual({ accessToken: null });
  });

  test.each([
    {
      end: 'success',
      answer: { body: { status: 'authenticated', session: { accessToken: 'late', user: anna } } },
    },
    { end: 'refusal', answer: { status: 403, body: { code: 'account-disabled' } } },
  ])('a late $end of WeChat changes nothing for who has signed in meanwhile', async ({ answer }) => {
    let answerLate = () => {};
    const requests = answerRequests(() => new Promise((resolve) => (answerLate = () => resolve(answer))));
    const wechat = store.dispatch(socialAuthorizeWechat({ code: 'wx', idempotencyKey: 'key' }));
    await waitFor(() => expect(requests).toHaveLength(1));
    await signInAs(boris, 'token');
    answerLate();
    await wechat;
    expect(readAuth()).toMatchObject({ accessToken: 'token', user: boris, error: null });
    expect(await readStored()).toEqual({ accessToken: 'token', user: boris });
  });

  test('with WeChat, when a hotel’s Wi-Fi answers in place of the server', async () => {
    answerRequests(() => new Response('<h1>Welcome</h1>'));
    await store.dispatch(socialAuthorizeWechat({ code: 'wx', idempotencyKey: 'key' }));
    expect(readAuth()).toMatchObject({ accessToken: null, error: '账号请求失败，请稍后重试。' });
  });
});

test('signing out does not wait for the server: the next learner may be there before it answers', async () => {
  await signInAs(anna, 'token');
  const requests = answerRequests(() => new Promise(() => {}));
  const signOut = store.dispatch(logoutAuth());
  await waitFor(() => expect(requests).toHaveLength(1));
  // Should the application end here, nobody finds the account open at the next start.
  expect(await readStored()).toEqual({ accessToken: null, user: null });

  await signInAs(boris, 'new-token');
  await signOut;
  expect(readAuth()).toMatchObject({ accessToken: 'new-token', user: boris });
});

test('signing out leaves half an essay to nobody, an expired session keeps it for its learner', async () => {
  const essays = [anna, boris].map(({ id }) => [KEPT_KEY, 'essay', id]);
  for (const essay of essays) queryClient.setQueryData(essay, 'Я живу');
  const readEssays = () => essays.map((essay) => queryClient.getQueryData(essay));
  await signInAs(anna, 'token');
  answerRequests(() => ({ status: 401 }));
  await store.dispatch(hydrateAuth({ silent: true }));
  expect(readEssays()).toEqual(['Я живу', 'Я живу']);

  await signInAs(anna, 'new-token');
  await store.dispatch(logoutAuth());
  expect(readEssays()).toEqual([undefined, 'Я живу']);
});

test('whoever signs out is not told that the session has expired', async () => {
  await signInAs(anna, 'token');
  const showExpiry = watchExpiry();
  let refuseLate = () => {};
  answerRequests(() => new Promise((resolve) => (refuseLate = () => resolve({ status: 401 }))));
  const question = authenticatedFetch('token', `${getMobileApiBaseUrl()}/notices`).catch(() => {});
  const signOut = store.dispatch(logoutAuth());
  refuseLate();
  await question;
  await signOut;
  expect(readAuth().accessToken).toBeNull();
  expect(showExpiry).not.toHaveBeenCalled();
});

test('a profile can be saved only while signed in', async () => {
  const patch = { displayName: '安雅', birthDate: null, gender: null };
  await store.dispatch(updateProfileAuth(patch));
  expect(readAuth().error).toBe('登录状态已失效，请重新登录。');

  await signInAs(anna, 'token');
  answerRequests(() => ({ body: { user: renamedAnna } }));
  await store.dispatch(updateProfileAuth(patch));
  expect(readAuth()).toMatchObject({ user: renamedAnna, loading: false, error: null });
  expect(await readStored()).toEqual({ accessToken: 'token', user: renamedAnna });
});

test('who takes a change back whose answer was lost gets what the page shows', async () => {
  await signInAs(anna, 'token');
  const requests = answerRequests(() => ({ body: { user: renamedAnna } }));
  await store.dispatch(updateProfileAuth({ displayName: anna.displayName }));
  expect(requests.at(-1)?.body).toMatchObject({ displayName: anna.displayName });
});

test('a restore that began before the profile was saved does not bring the old one back', async () => {
  await signInAs(anna, 'token');
  let answerLate = () => {};
  const requests = answerRequests(() =>
    requests.length > 1
      ? { body: { user: renamedAnna } }
      : new Promise((resolve) => (answerLate = () => resolve({ body: { user: anna } }))),
  );
  const restore = store.dispatch(hydrateAuth({ silent: true }));
  await waitFor(() => expect(requests).toHaveLength(1));
  await store.dispatch(updateProfileAuth({ displayName: '安雅', birthDate: null, gender: null }));
  answerLate();
  await restore;
  expect(readAuth().user).toEqual(renamedAnna);
  expect(await readStored()).toEqual({ accessToken: 'token', user: renamedAnna });
});

describe('deleting the account', () => {
  const request = { deletionToken: 'proof', idempotencyKey: 'key' };
  beforeEach(async () => {
    await clearHistoriesOf(anna.id);
    await clearAccountDeletionRequest();
    await clearAccountDeletionCleanupMarker();
  });

  test('changes nothing while the server refuses', async () => {
    await signInAs(anna, 'token');
    answerRequests(() => ({ status: 400, body: { message: '请重新授权。' } }));
    await store.dispatch(deleteAccountAuth(request));
    expect(readAuth()).toMatchObject({ accessToken: 'token', loading: false, error: '请重新授权。' });
    expect(await readAuthTokens()).toEqual({ accessToken: 'token' });
  });

  test('signs out even when the device can’t clean up, and cleans up later', async () => {
    await signInAs(anna, 'token');
    answerRequests(() => ({ body: { manualActions: ['revoke_apple_access'] } }));
    const stuck = jest.spyOn(secureStore, 'deleteItem').mockRejectedValue(new Error('store is locked'));
    const result = await store.dispatch(deleteAccountAuth(request)).unwrap();
    stuck.mockRestore();

    expect(result).toEqual({ manualActions: ['revoke_apple_access'] });
    expect(readAuth()).toMatchObject({ accessToken: null, user: null, loading: false });
    expect(await readAccountDeletionCleanupMarker()).toEqual({ userId: 'anna' });
  });

  test('leaves nothing on the device though the application is closed right after it', async () => {
    await signInAs(anna, 'token');
    await saveConversation(anna.id);
    await saveDictionarySearchHistoryItem(buildDictionaryChineseSearchHistoryItem('早上'));
    answerRequests(() => ({ body: { manualActions: [] } }));
    // It gets no further than to where its session goes.
    const lastSteps: (() => void)[] = [];
    const closed = jest
      .spyOn(secureStore, 'deleteItem')
      .mockImplementation(() => new Promise((resolve) => lastSteps.push(resolve)));
    const deletion = store.dispatch(deleteAccountAuth(request));
    await waitFor(() => expect(closed).toHaveBeenCalled());
    closed.mockRestore();

    await retryPendingAccountDeletionLocalCleanup();
    const left = [
      ...(await listConversations(anna.id)),
      ...(await getDictionarySearchHistory()),
      await readAccountDeletionCleanupMarker(),
    ];
    // Before anything can fail: the next tests wait for it.
    for (const goOn of lastSteps) goOn();
    await deletion;
    expect(left).toEqual([null]);
  });

  test.each([
    { who: 'comes back to the application', options: { silent: true } },
    { who: 'starts it anew', options: undefined },
  ])('finds out when the answer was lost and the learner $who', async ({ options }) => {
    await signInAs(anna, 'token');
    answerRequests(() => Promise.reject(new TypeError('Network request failed')));
    await store.dispatch(deleteAccountAuth(request));
    expect(readAuth().user).toEqual(anna);
    await saveConversation(anna.id);

    const tellEnd = watchExpiry();
    answerRequests(() => ({ status: 401 }));
    await store.dispatch(hydrateAuth(options));
    expect(readAuth()).toMatchObject({ accessToken: null, user: null });
    expect(await listConversations(anna.id)).toEqual([]);
    expect(tellEnd).toHaveBeenCalledWith(expect.objectContaining({ isDeviceCleared: true }));
  });

  test.each([
    { server: 'has deleted it', answer: { status: 401 }, kept: 0 },
    { server: 'still knows it', answer: { body: { user: anna } }, kept: 1 },
  ])('finds out later though the learner has signed out offline: the server $server', async (outcome) => {
    await signInAs(anna, 'token of anna');
    answerRequests(() => Promise.reject(new TypeError('Network request failed')));
    await store.dispatch(deleteAccountAuth(request));
    await saveConversation(anna.id);
    await store.dispatch(logoutAuth());
    expect(await readStored()).toEqual({ accessToken: null, user: null });

    await signInAs(boris, 'token of boris');
    const requests = answerRequests(() => outcome.answer);
    await settleLeftDeletion();
    expect(requests[0]?.headers.authorization).toBe('Bearer token of anna');
    expect(await listConversations(anna.id)).toHaveLength(outcome.kept);
    expect(await readStored()).toEqual({ accessToken: 'token of boris', user: boris });
  });

  test('is not believed done when the server only forbids something', async () => {
    await signInAs(anna, 'token');
    answerRequests(() => Promise.reject(new TypeError('Network request failed')));
    await store.dispatch(deleteAccountAuth(request));
    await saveConversation(anna.id);

    const tellEnd = watchExpiry();
    answerRequests(() => ({ status: 403, body: { message: '账号已被停用。' } }));
    await authenticatedFetch('token', `${getMobileApiBaseUrl()}/notices`).catch(() => {});
    expect(await listConversations(anna.id)).toHaveLength(1);
    expect(tellEnd).toHaveBeenCalledWith({ message: '账号已被停用。' });
  });

  test('is not believed done once the learner has signed in again', async () => {
    await signInAs(anna, 'old token');
    answerRequests(() => Promise.reject(new TypeError('Network request failed')));
    await store.dispatch(deleteAccountAuth(request));
    await saveConversation(anna.id);
    await store.dispatch(logoutAuth());

    await signInAs(anna, 'new token');
    answerRequests(({ headers }) =>
      headers.authorization === 'Bearer old token' ? { status: 401 } : { body: { user: anna } },
    );
    await settleLeftDeletion();
    expect(await listConversations(anna.id)).toHaveLength(1);
  });

  test('keeps everything of an account that the server has refused to delete', async () => {
    await signInAs(anna, 'token');
    answerRequests(() => ({ status: 400 }));
    await store.dispatch(deleteAccountAuth(request));
    await saveConversation(anna.id);

    const tellEnd = watchExpiry();
    answerRequests(() => ({ status: 401 }));
    await store.dispatch(hydrateAuth({ silent: true }));
    expect(await listConversations(anna.id)).toHaveLength(1);
    expect(tellEnd).toHaveBeenCalledWith({ message: '登录状态已失效，请重新登录。' });
  });
});

const saveConversation = (userId: string) =>
  saveCompletedTurn({
    userId,
    scenarioId: 'cafe',
    scenarioTitleSnapshot: '咖啡馆',
    voiceSnapshot: 'alena',
    targetLanguageSnapshot: 'zh',
    userText: 'Кофе!',
    assistantText: 'Конечно!',
  });
