import Constants from 'expo-constants';
import { Platform } from 'react-native';

type BuildSettings = { apiBaseUrl?: string };

/** The places where the platform may name the machine that serves a development build. */
type AppConstants = {
  expoConfig?: { hostUri?: string } | null;
  expoGoConfig?: { hostUri?: string; debuggerHost?: string } | null;
  manifest?: { hostUri?: string; debuggerHost?: string } | null;
  manifest2?: { extra?: { expoClient?: { hostUri?: string }; expoGo?: { debuggerHost?: string } } } | null;
  experienceUrl?: string;
  linkingUri?: string;
};

/** Where development builds look for their server; browser tests have theirs at another port. */
const API_PORT_AND_PATH = `:${process.env.EXPO_PUBLIC_API_PORT ?? 3000}/api/v1`;
const LOOPBACK_HOSTS = ['localhost', '127.0.0.1', '[::1]'];
/** Under this address the Android emulator reaches the machine that it runs on. */
const ANDROID_EMULATOR_HOST = '10.0.2.2';

/** The address of the learning server. A release build sets it; a development build looks around. */
export function getMobileApiBaseUrl(
  buildSettings: BuildSettings = { apiBaseUrl: process.env.EXPO_PUBLIC_API_BASE_URL },
  appConstants: AppConstants = Constants,
  platformName: string = Platform.OS,
): string {
  if (buildSettings.apiBaseUrl) return buildSettings.apiBaseUrl;

  const developmentHost = findDevelopmentHost(appConstants);
  if (developmentHost) return `http://${developmentHost}${API_PORT_AND_PATH}`;

  const page = typeof document === 'undefined' || typeof window === 'undefined' ? undefined : window.location;
  if (page?.protocol && page.hostname) return `${page.protocol}//${page.hostname}${API_PORT_AND_PATH}`;

  return `http://${platformName === 'android' ? ANDROID_EMULATOR_HOST : 'localhost'}${API_PORT_AND_PATH}`;
}

type ParameterValue = string | number | boolean | null | undefined;

/** The full address of a path such as "/auth/me". Parameters without a value are left out, lists are repeated. */
export function buildMobileApiUrl(
  path: string,
  query: Record<string, ParameterValue | readonly string[]> = {},
): string {
  const parameters = new URLSearchParams();
  for (const [name, values] of Object.entries(query)) {
    for (const value of Array.isArray(values) ? values : [values]) {
      if (value !== undefined && value !== null) parameters.append(name, String(value));
    }
  }
  const search = parameters.toString();
  return getMobileApiBaseUrl().replace(/\/$/, '') + path + (search && `?${search}`);
}

/** Media may lie anywhere, or below the API, as "/media/a.mp3": both give a full address. */
export function completeMediaUrl(address: string): string {
  return /^https?:\/\//i.test(address) ? address : buildMobileApiUrl(`/${address.replace(/^\//, '')}`);
}

function findDevelopmentHost(constants: AppConstants): string | undefined {
  return [
    constants.expoConfig?.hostUri,
    constants.expoGoConfig?.hostUri,
    constants.expoGoConfig?.debuggerHost,
    constants.manifest?.hostUri,
    constants.manifest?.debuggerHost,
    constants.manifest2?.extra?.expoClient?.hostUri,
    constants.manifest2?.extra?.expoGo?.debuggerHost,
    constants.experienceUrl,
    constants.linkingUri,
  ]
    .map(extractHost)
    .find((host) => host && !LOOPBACK_HOSTS.includes(host));
}

/** "exp://someone@192.168.1.5:8081/--/path" names the host 192.168.1.5. */
function extractHost(address = ''): string | undefined {
  const [authority = ''] = address.replace(/^[a-z][a-z\d+.-]*:\/\//i, '').split('/');
  return authority
    .slice(authority.lastIndexOf('@') + 1)
    .replace(/:\d+$/, '')
    .trim();
}
