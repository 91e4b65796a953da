// `npm test`: installs what is missing, then runs every check. Its last line counts them.
import { Buffer } from 'node:buffer';
import { spawn } from 'node:child_process';
import { mkdirSync, readFileSync, rmSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import path from 'node:path';
import { MEMORY, ROOT, ensureBrowser, ensurePackages } from './setup.mjs';

// What this shell has set for a release would send the tests to its server.
for (const name of Object.keys(process.env)) if (name.startsWith('EXPO_PUBLIC_')) delete process.env[name];

ensurePackages();
ensureBrowser();
const reports = path.join(ROOT, 'dist', 'reports');
rmSync(reports, { recursive: true, force: true });
mkdirSync(reports, { recursive: true });

let passed = 0;
let failed = 0;

/** Runs one check to its end; prints its output only when it fails. */
async function check(name, command, env = {}) {
  const began = Date.now();
  const child = spawn(command, { cwd: ROOT, shell: true, env: { ...process.env, FORCE_COLOR: '0', ...env } });
  const output = [];
  child.stdout.on('data', (data) => output.push(data));
  child.stderr.on('data', (data) => output.push(data));
  const code = await new Promise((resolve) => child.on('close', resolve));
  const seconds = ((Date.now() - began) / 1000).toFixed(1);
  console.log(`${code === 0 ? '✓' : '✗'} ${name} (${seconds} s)`);
  if (code !== 0) console.log(Buffer.concat(output).toString().slice(-20_000));
  return code === 0;
}

async function single(name, command, env) {
  const ok = await check(name, command, env);
  if (ok) passed += 1;
  else failed += 1;
  return ok;
}

/** A test runner: its own tests are counted, from the report it writes. */
async function suite(name, command, report, count, env) {
  const file = path.join(reports, report);
  const ok = await check(name, command(file), env);
  try {
    const counts = count(JSON.parse(readFileSync(file, 'utf8')));
    passed += counts.passed;
    failed += ok ? counts.failed : Math.max(counts.failed, 1);
  } catch {
    failed += 1;
  }
}

function jest(name, report, options) {
  return suite(
    name,
    (file) => `npx jest ${options} --json --outputFile=${JSON.stringify(file)}`,
    report,
    ({ numPassedTests, numFailedTests, numRuntimeErrorTestSuites }) => ({
      passed: numPassedTests,
      failed: numFailedTests + numRuntimeErrorTestSuites,
    }),
  );
}

// A worker of Jest takes up to 1 GB, and other programs need the other half.
const unitWorkers = Math.max(1, Math.floor(Math.min(availableParallelism() * 0.7, MEMORY / 2)));

let isBuilt = false;
const checks = [
  async () => {
    isBuilt = await single('browser build', 'npm run -s e2e:build');
    await single('Android bundle', 'npx expo export -p android --output-dir dist/android', {
      EXPO_NO_DOTENV: '1',
      EXPO_PUBLIC_API_BASE_URL: 'https://server.test/api/v1',
    });
  },
  () => single('types', 'npx tsc --noEmit'),
  () => single('lint', 'npx eslint . --max-warnings 0'),
  // The linter's own rule for this takes a minute of every processor.
  () => single('no circles of imports', 'node scripts/findImportCycles.mjs'),
  () => single('format', 'npx prettier --check .'),
  () => single('dictionary', 'npx tsx scripts/dictionary/check.ts'),
  // Forgotten answers of the server keep their timers for five minutes, and a lone process would wait for them.
  () => jest('unit tests', 'jest.json', `--ignoreProjects phone --maxWorkers=${unitWorkers} --forceExit`),
  // These files take longest: they begin at once, beside the others.
  () => jest('every page as on a phone', 'phone.json', '--selectProjects phone'),
];
// Together they take 7 GB on eight processors.
if (MEMORY > 12) await Promise.all(checks.map((run) => run()));
else for (const run of checks) await run();

// Last and alone: what a learner sees in time depends on how busy the machine is.
if (isBuilt)
  await suite(
    'browser tests',
    () => 'npx playwright test',
    'playwright.json',
    ({ stats, suites }) => {
      for (const title of listFlaky(suites)) console.log(`  passed at its second try only: ${title}`);
      return { passed: stats.expected + stats.flaky, failed: stats.unexpected };
    },
    { E2E_REPORT: path.join(reports, 'playwright.json') },
  );

function listFlaky(suites) {
  return suites.flatMap(({ specs = [], suites: inner = [] }) => [
    ...specs
      .filter(({ tests }) => tests.some(({ status }) => status === 'flaky'))
      .map(({ file, title }) => `${file}: ${title}`),
    ...listFlaky(inner),
  ]);
}

console.log(`${passed} passed, ${failed} failed`);
process.exitCode = failed ? 1 : 0;
