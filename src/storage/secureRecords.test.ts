import { secureStore } from '@/platform/storage/secureStore';
import {
  getOrCreateDeviceToken,
  readAccountDeletionCleanupMarker,
  readAuthTokens,
  readCachedAuthUser,
  saveAuthTokens,
} from './secureRecords';

const anna = { id: 'anna', displayName: '安娜' };

test('a session saved without its user keeps the stored one', async () => {
  await saveAuthTokens({ accessToken: 'first', user: anna });
  await saveAuthTokens({ accessToken: 'second' });
  expect(await readAuthTokens()).toEqual({ accessToken: 'second' });
  expect(await readCachedAuthUser()).toEqual(anna);
});

test('reading the session removes what early versions stored', async () => {
  await secureStore.setItem('brisvanel.auth.refreshToken', 'old');
  await readAuthTokens();
  expect(await secureStore.getItem('brisvanel.auth.refreshToken')).toBeNull();
});

test.each(['{"id":', '{}', '[]'])('the damaged user %s is dropped', async (stored) => {
  await secureStore.setItem('brisvanel.auth.user', stored);
  expect(await readCachedAuthUser()).toBeNull();
  expect(await secureStore.getItem('brisvanel.auth.user')).toBeNull();
});

test.each([
  { stored: '{"userId":"anna"}', marker: { userId: 'anna' } },
  { stored: '{"userId":""}', marker: null },
  { stored: 'null', marker: null },
  { stored: 'anna', marker: null },
])('the marker $stored names $marker', async ({ stored, marker }) => {
  await secureStore.setItem('brisvanel.accountDeletion.localCleanup', stored);
  expect(await readAccountDeletionCleanupMarker()).toEqual(marker);
});

test('an empty device token is replaced, and the new one stays', async () => {
  await secureStore.setItem('brisvanel.deviceToken', '');
  const token = await getOrCreateDeviceToken();
  expect(token).toMatch(/^[\da-f-]{36}$/);
  expect(await getOrCreateDeviceToken()).toBe(token);
});
