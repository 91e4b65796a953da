import { resolveAuthRouteDecision } from './resolveAuthRouteDecision';

const guest = { accessToken: null, hydrated: true, loading: false };

test.each([
  { pathname: '/practice', expected: 'redirect-to-login' },
  { pathname: '/(tabs)/practice', expected: 'redirect-to-login' },
  { pathname: '/practice/?from=/reading', expected: 'redirect-to-login' },
  { pathname: '/practice#top', expected: 'redirect-to-login' },
  { pathname: '/practice//', expected: 'redirect-to-login' },
  { pathname: '/profile-edit/profile', expected: 'redirect-to-login' },
  { pathname: '/(tabs)', expected: 'allow' },
  { pathname: '/', expected: 'allow' },
  { pathname: '?from=practice', expected: 'allow' },
  { pathname: '/profile', expected: 'allow' },
  { pathname: '/russian-news-detail', expected: 'allow' },
  { pathname: '/invited-users', expected: 'allow' },
])('a guest at $pathname: $expected', ({ pathname, expected }) => {
  expect(resolveAuthRouteDecision({ ...guest, pathname })).toBe(expected);
});

test('nothing is decided while the session is being read, and a signed-in learner goes everywhere', () => {
  const pathname = '/practice';
  expect(resolveAuthRouteDecision({ ...guest, hydrated: false, pathname })).toBe('wait-for-auth');
  expect(resolveAuthRouteDecision({ ...guest, accessToken: 'token', loading: true, pathname })).toBe(
    'wait-for-auth',
  );
  expect(resolveAuthRouteDecision({ ...guest, accessToken: 'token', pathname })).toBe('allow');
});
