import type { ExpoConfig } from 'expo/config';
import { operatorSettings } from '@/platform/operatorSettings';

/** Stands in for an address that the build doesn't name; nobody's mail arrives there. */
const NEUTRAL_EMAIL = 'contact@example.com';

export const ABOUT_CONTACT_EMAIL = operatorSettings.email ?? NEUTRAL_EMAIL;
export const PUBLISHER_NAME = operatorSettings.name ?? '沐澜语舍';

type BuildConfig = Pick<ExpoConfig, 'version' | 'ios' | 'android'>;

/** The same words on every platform. */
export function formatVersionLine({ version = '0.1.0', ios, android }: BuildConfig): string {
  const buildNumber = ios?.buildNumber ?? android?.versionCode ?? 'dev';
  return `For iPhone V${version} build${buildNumber}`;
}
