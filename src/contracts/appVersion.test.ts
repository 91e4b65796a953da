/*
 * Checks the order of version numbers, the texts that are refused as versions, and the rules for
 * saving a version notice.
 */
import { compareAppVersions, validateAppVersionUpdate } from '@/contracts';

// Parts count as numbers, not as text: 10 is newer than 9, and 02 equals 2.
test.each([
  { left: '1.2.10', right: '1.2.9', expected: 1 },
  { left: '1.02.0', right: '1.2.0', expected: 0 },
  { left: '2.0.0', right: '10.0.0', expected: -1 },
])('$left against $right is $expected', ({ left, right, expected }) => {
  expect(compareAppVersions(left, right)).toBe(expected);
});

// Blanks and line ends make a version invalid here, as comparing doesn't trim. The names print the
// text as JSON, which makes them visible.
test.each(['1.2', ' 1.2.3', 'v1.2.3', '1.2.3-beta', '1.2.3\n', '1.2.3.4'])(
  '%j is no version to compare',
  (version) => {
    expect(() => compareAppVersions(version, '1.0.0')).toThrow('invalid_app_version');
  },
);

/**
 * A valid notice; each case below changes only what it is about. The blanks around the version are
 * there for the first case.
 */
const notice = {
  enabled: true,
  latestVersion: ' 1.4.0 ',
  forceUpdate: false,
  iosDownloadUrl: 'https://example.com/ios',
  androidDownloadUrl: 'https://example.com/android',
};

test.each([
  { because: 'blanks are trimmed', update: notice, expected: { value: { latestVersion: '1.4.0' } } },
  {
    because: 'a download without TLS',
    update: { ...notice, androidDownloadUrl: 'http://example.com/android' },
    expected: { code: 'app_version_download_url_must_be_https' },
  },
  {
    because: 'an enabled notice needs both addresses',
    update: { ...notice, iosDownloadUrl: ' ' },
    expected: { code: 'app_version_download_url_required' },
  },
  {
    because: 'a disabled notice may lack addresses',
    update: { ...notice, enabled: false, iosDownloadUrl: '', androidDownloadUrl: '' },
    expected: { ok: true },
  },
])('version notice: $because', ({ update, expected }) => {
  // Compares only the fields that a case names.
  expect(validateAppVersionUpdate(update)).toMatchObject(expected);
});
