import { APP_ROUTES, type AppRouteName } from '@/contracts';

export type AuthRouteDecision = 'wait-for-auth' | 'redirect-to-login' | 'allow';

export const SIGN_IN_ONLY_ROUTE_PATHS = (Object.keys(APP_ROUTES) as AppRouteName[])
  .filter((name) => APP_ROUTES[name].opensTo === 'learners')
  .map((name) => `/${name}`);

type Session = { accessToken: string | null; hydrated: boolean; loading: boolean };

/** Whether a route may show to whoever holds, or does not hold, this session. */
export function resolveAuthRouteDecision({
  accessToken,
  hydrated,
  loading,
  pathname,
}: Session & { pathname: string }): AuthRouteDecision {
  if (!hydrated || loading) return 'wait-for-auth';
  if (accessToken) return 'allow';
  return SIGN_IN_ONLY_ROUTE_PATHS.includes(normalizePathname(pathname)) ? 'redirect-to-login' : 'allow';
}

/**
 * "/(tabs)/practice/?from=home" is "/practice". So is "/practice/x": the router makes that of a parameter that an
 * address calls "screen".
 */
function normalizePathname(pathname: string): string {
  const [screen = ''] = pathname
    .replace(/[?#].*$/s, '')
    .split('/')
    .filter((segment) => segment !== '' && segment !== '(tabs)');
  return `/${screen}`;
}
