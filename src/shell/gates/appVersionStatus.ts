import {
  compareAppVersions,
  isHttpsUrl,
  isRecord,
  isValidAppVersion,
  type AppVersionStatus,
} from '@/contracts';
import { buildMobileApiUrl } from '@/platform/network/apiBaseUrl';
import { mobileApiFetch } from '@/session/mobileApiFetch';

const messages = {
  'app-version-check-failed': '版本更新检测失败，请稍后重试。',
  'app-version-invalid-response': '版本更新状态返回异常，请稍后重试。',
};

export class AppVersionStatusError extends Error {
  readonly name = 'AppVersionStatusError';

  constructor(
    readonly code: keyof typeof messages,
    readonly status: number,
  ) {
    super(messages[code]);
  }
}

/** A newer version, as it is offered to the learner. */
export type AppVersionOffer = {
  currentVersion: string;
  latestVersion: string;
  forceUpdate: boolean;
  downloadUrl: string;
};

export async function fetchAppVersionStatus(signal?: AbortSignal): Promise<AppVersionStatus> {
  const response = await mobileApiFetch(buildMobileApiUrl('/app-version/status'), { signal });
  if (!response.ok) throw new AppVersionStatusError('app-version-check-failed', response.status);
  const body: unknown = await response.json().catch(() => null);
  if (!isRecord(body) || !isAppVersionStatus(body.version)) {
    throw new AppVersionStatusError('app-version-invalid-response', response.status);
  }
  return body.version;
}

/** The offer for an installed version that is older than the latest one, else none. */
export function decideAppVersionUpdate(
  status: AppVersionStatus,
  currentVersion: string,
  platform: string,
): AppVersionOffer | null {
  const { enabled, latestVersion, forceUpdate, iosDownloadUrl, androidDownloadUrl } = status;
  if (!enabled || compareAppVersions(currentVersion, latestVersion) >= 0) return null;
  const downloadUrl = platform === 'ios' ? iosDownloadUrl : androidDownloadUrl;
  return { currentVersion, latestVersion, forceUpdate, downloadUrl };
}

function isAppVersionStatus(value: unknown): value is AppVersionStatus {
  if (!isRecord(value)) return false;
  const { enabled, latestVersion, forceUpdate, updatedAt } = value;
  const downloadUrls = [value.iosDownloadUrl, value.androidDownloadUrl];
  return (
    typeof latestVersion === 'string' &&
    isValidAppVersion(latestVersion) &&
    typeof forceUpdate === 'boolean' &&
    (updatedAt == null || typeof updatedAt === 'string') &&
    (enabled === true
      ? downloadUrls.every(isHttpsUrl)
      : enabled === false && !forceUpdate && downloadUrls.every((url) => !url))
  );
}
