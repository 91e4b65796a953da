/*
 * Compares app versions and checks a version notice before it is saved. The check takes a payload
 * of unknown shape, makes sure of its types, trims its texts and then applies the rules, giving
 * back either the trimmed notice or the first refusal. Comparing is stricter: it throws on a
 * malformed version instead of trimming it.
 */
import { isHttpsUrl } from './isHttpsUrl';
import { isRecord } from './isRecord';
import { refuse, type ValidationResult } from './validationResult';

/** The server keeps one version notice, under this identifier. */
export const APP_VERSION_GLOBAL_ID = 'global';

export type AppVersionStatus = {
  enabled: boolean;
  /** x.y.z */
  latestVersion: string;
  /** Installed versions older than the latest one must be updated before use. */
  forceUpdate: boolean;
  iosDownloadUrl: string;
  androidDownloadUrl: string;
  /** ISO 8601; null until the notice was first changed. */
  updatedAt: string | null;
};

/**
 * What a caller may send; the time of the change isn't part of it.
 */
export type AppVersionUpdate = Omit<AppVersionStatus, 'updatedAt'>;

export function isValidAppVersion(text: string): boolean {
  return /^[0-9]+\.[0-9]+\.[0-9]+$/.test(text);
}

/** -1 when `left` is older than `right`, 0 when they are equal, 1 when it is newer. */
export function compareAppVersions(left: string, right: string): -1 | 0 | 1 {
  if (!isValidAppVersion(left) || !isValidAppVersion(right)) throw new Error('invalid_app_version');
  const rightParts = right.split('.').map(Number);
  // The first differing place decides: for 1.2.10 and 1.2.9 that is 10 against 9, which gives 1.
  for (const [place, leftPart] of left.split('.').map(Number).entries()) {
    // Both sides have three parts by now, so the 0 never comes into play at run time.
    const rightPart = rightParts[place] ?? 0;
    if (leftPart !== rightPart) return leftPart < rightPart ? -1 : 1;
  }
  return 0;
}

export function validateAppVersionUpdate(payload: unknown): ValidationResult<AppVersionUpdate> {
  if (
    !isRecord(payload) ||
    typeof payload.enabled !== 'boolean' ||
    typeof payload.latestVersion !== 'string' ||
    typeof payload.forceUpdate !== 'boolean' ||
    typeof payload.iosDownloadUrl !== 'string' ||
    typeof payload.androidDownloadUrl !== 'string'
  ) {
    return refuse('app_version_invalid_payload', '版本通知配置格式不正确。');
  }
  const { enabled, forceUpdate } = payload;
  const latestVersion = payload.latestVersion.trim();
  const iosDownloadUrl = payload.iosDownloadUrl.trim();
  const androidDownloadUrl = payload.androidDownloadUrl.trim();

  if (!isValidAppVersion(latestVersion)) {
    return refuse('app_version_invalid_latest_version', '版本号格式应为 x.y.z。');
  }
  // Blank addresses are sorted out before the HTTPS check so that they get a message of their own.
  // A disabled notice skips both checks and may keep unfinished addresses.
  if (enabled && (iosDownloadUrl === '' || androidDownloadUrl === '')) {
    return refuse('app_version_download_url_required', '启用版本通知前请填写 iOS 和 Android 下载地址。');
  }
  if (enabled && !(isHttpsUrl(iosDownloadUrl) && isHttpsUrl(androidDownloadUrl))) {
    return refuse('app_version_download_url_must_be_https', 'App 下载地址必须使用 HTTPS。');
  }
  // Built field by field, so other keys of the payload don't get through.
  return { ok: true, value: { enabled, latestVersion, forceUpdate, iosDownloadUrl, androidDownloadUrl } };
}
