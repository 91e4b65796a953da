/*
 * Checks which opened addresses go to WeChat's module and which to the router, both while the
 * application runs and when the address starts it. The environment is changed inside each test,
 * since the settings are read anew at every call.
 */
import { redirectSystemPath } from './systemPaths';

// The last row guards the comparison of the whole scheme: `wx1234:` begins with `wx123` but is not
// `wx123:`.
test.each([
  { opened: 'wx123://oauth?code=secret', page: null, because: 'WeChat’s module reads it' },
  { opened: 'https://link.test/wechat/wx123/oauth?code=secret', page: null, because: 'the same, by a link' },
  { opened: 'brisvanel://podcasts', page: 'brisvanel://podcasts', because: 'it is a page' },
  { opened: 'wx1234://oauth', page: 'wx1234://oauth', because: 'it is another application’s' },
])('$opened opens $page: $because', ({ opened, page }) => {
  process.env.EXPO_PUBLIC_WECHAT_APP_ID = 'wx123';
  process.env.EXPO_PUBLIC_WECHAT_UNIVERSAL_LINK = 'https://link.test/wechat/';
  expect(redirectSystemPath({ path: opened, initial: false })).toBe(page);
  expect(redirectSystemPath({ path: opened, initial: true })).toBe(page ?? '/');
});

test('without WeChat every address is a page', () => {
  delete process.env.EXPO_PUBLIC_WECHAT_APP_ID;
  delete process.env.EXPO_PUBLIC_WECHAT_UNIVERSAL_LINK;
  expect(redirectSystemPath({ path: '/podcasts', initial: false })).toBe('/podcasts');
});
