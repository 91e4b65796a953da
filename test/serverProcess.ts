import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { SAMPLE_SIGN_IN_CODE } from '../learning-server/learners';

const START = `require('./learning-server/server.ts').startLearningServer()
  .then(({ apiBaseUrl }) => console.log(apiBaseUrl))`;

/**
 * The stand-in server in a process of its own, for tests with a phone's globals: those are not for a server. What it
 * complains of is printed, and handed over.
 */
export async function startServerProcess(onComplaint: (text: string) => void) {
  const server = spawn(process.execPath, ['--import', 'tsx', '-e', START], {
    stdio: ['ignore', 'pipe', 'pipe'],
    env: { ...process.env, NODE_NO_WARNINGS: '1' },
  });
  server.stderr.on('data', (text) => {
    process.stderr.write(text);
    onComplaint(String(text));
  });
  const [address] = await once(server.stdout, 'data');
  const apiBaseUrl = String(address).trim();

  async function signIn(): Promise<{ accessToken: string; user: object }> {
    const answer = await fetch(`${apiBaseUrl}/auth/internal-code/login`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ code: SAMPLE_SIGN_IN_CODE, deviceId: 'phone', registrationPlatform: 'android' }),
    });
    return answer.json();
  }
  return { apiBaseUrl, signIn, stop: () => server.kill() };
}
