import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { answerRequests } from '../../../test/answerRequests';
import { decideAppVersionUpdate, fetchAppVersionStatus } from './appVersionStatus';
import { fetchSystemMaintenanceStatus } from './systemMaintenanceStatus';

beforeEach(unlockPrivacyNetworkForSession);

const version = {
  enabled: true,
  latestVersion: '1.2.10',
  forceUpdate: true,
  iosDownloadUrl: 'https://example.cn/ios',
  androidDownloadUrl: 'https://example.cn/android',
  updatedAt: null,
};
const noVersion = {
  ...version,
  enabled: false,
  forceUpdate: false,
  iosDownloadUrl: '',
  androidDownloadUrl: '',
};

test.each([
  {
    because: 'a download is not safe',
    body: { version: { ...version, iosDownloadUrl: 'http://example.cn' } },
  },
  { because: 'the version is no number', body: { version: { ...version, latestVersion: '1.2' } } },
  { because: 'nothing can be forced', body: { version: { ...noVersion, forceUpdate: true } } },
  { because: 'there is none', body: {} },
])('a version notice is refused because $because', async ({ body }) => {
  answerRequests(() => ({ body }));
  await expect(fetchAppVersionStatus()).rejects.toMatchObject({ code: 'app-version-invalid-response' });
});

test.each([
  { installed: '1.2.9', notice: version, isOffered: true },
  { installed: '1.2.10', notice: version, isOffered: false },
  { installed: '1.10.0', notice: version, isOffered: false },
  { installed: '1.2.9', notice: noVersion, isOffered: false },
])('to version $installed an update is offered: $isOffered', async ({ installed, notice, isOffered }) => {
  answerRequests(() => ({ body: { version: notice } }));
  const offer = decideAppVersionUpdate(await fetchAppVersionStatus(), installed, 'android');
  expect(offer?.downloadUrl).toBe(isOffered ? version.androidDownloadUrl : undefined);
});

test.each([
  { because: 'it has no notice', maintenance: { active: true, message: ' ', updatedAt: null } },
  { because: 'it is off and has one', maintenance: { active: false, message: '维护', updatedAt: null } },
  { because: 'it does not say whether it is on', maintenance: { message: null, updatedAt: null } },
])('a maintenance status is refused because $because', async ({ maintenance }) => {
  answerRequests(() => ({ body: { maintenance } }));
  await expect(fetchSystemMaintenanceStatus()).rejects.toMatchObject({
    code: 'system-maintenance-invalid-response',
  });
});
