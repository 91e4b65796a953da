// What both commands need before anything is installed: Node's own modules only.
import { execFileSync, spawnSync } from 'node:child_process';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { totalmem } from 'node:os';
import path from 'node:path';
import { fileURLToPath } from 'node:url';

export const ROOT = path.dirname(path.dirname(fileURLToPath(import.meta.url)));

// With an older one the packages install, and then fail with a riddle.
const OLDEST_NODE = '20.13.0';
if (process.versions.node.localeCompare(OLDEST_NODE, 'en', { numeric: true }) < 0) {
  console.error(
    `This needs Node ${OLDEST_NODE} or later, and runs on ${process.versions.node}: https://nodejs.org`,
  );
  process.exit(1);
}

/** Gigabytes of memory: the machine's, or what a container may take of them. */
export const MEMORY = Math.min(totalmem(), process.constrainedMemory() || Infinity) / 2 ** 30;
const STAMP = path.join(ROOT, 'node_modules', '.installed-lock');
const shell = process.platform === 'win32';

/** Installs the packages when they are missing or the lock file has changed since. */
export function ensurePackages() {
  const lock = readFileSync(path.join(ROOT, 'package-lock.json'), 'utf8');
  if (existsSync(STAMP) && readFileSync(STAMP, 'utf8') === lock) return;
  console.log('Installing packages (once, about a minute) …');
  execFileSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], {
    cwd: ROOT,
    stdio: 'inherit',
    env: { ...process.env, PLAYWRIGHT_SKIP_BROWSER_DOWNLOAD: '1' },
    shell,
  });
  writeFileSync(STAMP, lock);
}

/** The path of a Chromium, installing one where none is found; undefined: Playwright has its own. */
export function ensureBrowser() {
  const found = findBrowser();
  if (found) return found;
  console.log('Installing a browser for the tests (once) …');
  if (process.getuid?.() === 0 && spawnSync('apt-get', ['--version']).status === 0) {
    const quietly = {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    };
    spawnSync('apt-get', ['update', '-qq'], quietly);
    spawnSync(
      'apt-get',
      ['install', '-y', '-qq', '--no-install-recommends', 'chromium-headless-shell', 'fonts-noto-cjk'],
      quietly,
    );
    const installed = findBrowser();
    if (installed) return installed;
  }
  const playwright = spawnSync('npx', ['playwright', 'install', 'chromium'], {
    cwd: ROOT,
    stdio: 'inherit',
    shell,
  });
  if (playwright.status === 0) return undefined;
  throw new Error('No Chromium found. Install one, or name its path in CHROMIUM_PATH.');
}

export function findBrowser() {
  if (process.env.CHROMIUM_PATH) return process.env.CHROMIUM_PATH;
  const folders = (process.env.PATH ?? '').split(path.delimiter);
  // The shell without a user interface starts in half the time.
  return ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
    .flatMap((name) => folders.map((folder) => path.join(folder, name)))
    .concat('/Applications/Google Chrome.app/Contents/MacOS/Google Chrome')
    .find((file) => existsSync(file));
}
