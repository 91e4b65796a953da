import { supportsLiquidGlassTabBar } from './supportsLiquidGlassTabBar';

test.each([
  { os: 'ios', version: 26, expected: true },
  { os: 'ios', version: '26.1.2', expected: true },
  { os: 'ios', version: '25.9', expected: false },
  { os: 'ios', version: 'beta 26', expected: false },
  { os: 'android', version: 36, expected: false },
])('$os $version: $expected', ({ os, version, expected }) => {
  expect(supportsLiquidGlassTabBar(os, version)).toBe(expected);
});
