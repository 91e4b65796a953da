/*
 * Compares the page files on disk with the entries of APP_ROUTES in both directions and lists each
 * mismatch with what to do about it.
 */
import { readdirSync } from 'node:fs';
import { APP_ROUTES } from './appRoutes';

test('every page has its entry, and every entry its page', () => {
  // Backslashes are turned so that Windows paths compare alike. Files whose names begin with "_"
  // or "+" are left out, as they aren't pages of their own.
  const pages = readdirSync('src/app', { recursive: true })
    .map((file) => String(file).replaceAll('\\', '/'))
    .filter((file) => /(^|\/)[^_+][^/]*\.tsx$/.test(file));
  const files = Object.entries(APP_ROUTES).map(([name, route]) =>
    'tab' in route ? `(tabs)/${name}.tsx` : `${name}.tsx`,
  );

  const faults = [
    ...pages
      .filter((file) => !files.includes(file))
      .map((file) => `src/app/${file} has no entry: add one to APP_ROUTES in src/contracts/appRoutes.ts`),
    ...files
      .filter((file) => !pages.includes(file))
      .map(
        (file) => `APP_ROUTES in src/contracts/appRoutes.ts has an entry for src/app/${file}: add that file`,
      ),
  ];
  expect(faults).toEqual([]);
});
