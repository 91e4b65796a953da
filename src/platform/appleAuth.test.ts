import { createHash } from 'node:crypto';
import * as AppleAuthentication from 'expo-apple-authentication';
import { appleAuth } from './appleAuth';

jest.mock('expo-apple-authentication');
const apple = jest.mocked(AppleAuthentication);

test('Apple signs the hash of the nonce that goes to the server', async () => {
  apple.isAvailableAsync.mockResolvedValue(true);
  apple.signInAsync.mockImplementation(async (options) => ({
    identityToken: `signed ${options?.nonce}`,
    authorizationCode: 'code',
    fullName: null,
    email: null,
    user: 'anna',
    state: null,
    realUserStatus: 2,
  }));
  const result = await appleAuth.authorize();
  if (result.status !== 'authorized') throw new Error(result.status);
  expect(result.identityToken).toBe(`signed ${createHash('sha256').update(result.rawNonce).digest('hex')}`);
});

test.each([
  { failure: { code: 'ERR_REQUEST_CANCELED' }, result: { status: 'cancelled' } },
  {
    failure: { code: 'ERR_REQUEST_FAILED' },
    result: { status: 'failed', message: 'Apple 授权失败，请重试。' },
  },
])('Apple answers $failure.code: $result.status', async ({ failure, result }) => {
  apple.isAvailableAsync.mockResolvedValue(true);
  apple.signInAsync.mockRejectedValue(failure);
  expect(await appleAuth.authorize()).toEqual(result);
});
