import { formatVersionLine } from './aboutTexts';

test.each([
  {
    config: { version: '1.2.0', ios: { buildNumber: '37' }, android: { versionCode: 12 } },
    line: '1.2.0 build37',
  },
  { config: { version: '1.2.0', android: { versionCode: 12 } }, line: '1.2.0 build12' },
  { config: {}, line: '0.1.0 builddev' },
])('the version line ends in $line', ({ config, line }) => {
  expect(formatVersionLine(config)).toBe(`For iPhone V${line}`);
});
