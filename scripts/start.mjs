// `npm start`: the stand-in learning server and the application, for a person at this machine.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { createServer } from 'node:net';
import { ROOT, ensurePackages } from './setup.mjs';

ensurePackages();

// The application must know its server's.
const apiPort = await findPort('The learning server', process.env.LEARNING_SERVER_PORT ?? 3000);
const port = await findPort('The application', process.env.PORT ?? 8081);

const server = spawn(process.execPath, ['--import', 'tsx', 'learning-server/main.ts'], {
  cwd: ROOT,
  stdio: ['ignore', 'pipe', 'inherit'],
  env: { ...process.env, LEARNING_SERVER_PORT: apiPort },
});
const [greeting] = await Promise.race([
  once(server.stdout, 'data'),
  once(server, 'exit').then(() => [undefined]),
]);
if (!greeting) process.exit(1);

// Some addresses carry whole texts: Node by itself refuses those beyond 16 KB.
const app = spawn(
  process.execPath,
  ['--max-http-header-size=1048576', 'node_modules/expo/bin/cli', 'start', '--port', port],
  {
    cwd: ROOT,
    stdio: 'inherit',
    env: {
      EXPO_NO_TELEMETRY: '1',
      ...process.env,
      // What `.env`, or this shell, has set for a release would name another server.
      EXPO_NO_DOTENV: '1',
      EXPO_PUBLIC_API_BASE_URL: '',
      EXPO_PUBLIC_API_PORT: apiPort,
    },
  },
);
const stop = () => (app.kill(), server.kill());
process.on('SIGINT', stop).on('SIGTERM', stop);
app.on('exit', (code) => (server.kill(), process.exit(code ?? 0)));
server.on('exit', () => app.kill());

await untilBundled(`http://localhost:${port}`);
console.log(`\n  沐澜语舍 is open at   http://localhost:${port}\n${greeting}`);

/** The wanted port, or the next that no other program has. */
async function findPort(whose, wanted) {
  let port = Number(wanted);
  while (!(await isFree(port))) port += 1;
  if (port !== Number(wanted)) console.log(`Port ${wanted} is taken. ${whose} uses ${port}.`);
  return String(port);
}

async function isFree(port) {
  // Where another program has one address only, a Mac would let us share its port.
  for (const host of ['0.0.0.0', '127.0.0.1', '::', '::1']) {
    const probe = createServer().listen(port, host);
    try {
      await once(probe, 'listening');
      await new Promise((resolve) => probe.close(resolve));
    } catch ({ code }) {
      // Others say that this machine has no such address.
      if (code === 'EADDRINUSE' || code === 'EACCES') return false;
    }
  }
  return true;
}

/** The first bundling takes a while: better here, where it can be said, than before an empty page. */
async function untilBundled(url) {
  for (;;) {
    const page = await read(url);
    const bundle = page && /<script src="([^"]+)"/.exec(page)?.[1];
    if (bundle) {
      console.log('Bundling the application …');
      if (await read(new URL(bundle.replaceAll('&amp;', '&'), url))) return;
    }
    await new Promise((resolve) => setTimeout(resolve, 200));
  }
}

/** Nothing before the application is there, and when Ctrl+C ends it meanwhile: then the learning server must end too. */
function read(url) {
  return fetch(url)
    .then((answer) => answer.text())
    .catch(() => undefined);
}
