import { APP_ROUTES, isAppRouteName, type TelemetryScreenName } from '@/contracts';
import { setTelemetryScreenName } from './telemetry';

/** The screen that a route's path leads to, without what the path says about learner and content. */
export function normalizeTelemetryPathname(pathname: string): TelemetryScreenName {
  const [path = ''] = pathname.split(/[?#]/);
  const [screen = 'index'] = path.split('/').filter((segment) => segment && !/^\(.*\)$/.test(segment));
  return isAppRouteName(screen) ? APP_ROUTES[screen].telemetryName : 'unknown';
}

/** Errors of the screen's very first drawing must already know its name. */
export function prepareTelemetryScreenPathname(pathname: string): TelemetryScreenName {
  const screenName = normalizeTelemetryPathname(pathname);
  setTelemetryScreenName(screenName);
  return screenName;
}
