import Fastify from 'fastify';
import { createLearners } from '../learners';
import type { World } from '../world';
import { createDialogue, registerDialogue } from './dialogue';

const learners = createLearners();
const accessToken = learners.signIn(learners.add().learner);
const app = Fastify();
beforeAll(() => registerDialogue(app, { dialogue: createDialogue(), learners } as World));
afterAll(() => app.close());

const start = (sessionContext?: object, more?: object) =>
  JSON.stringify({ type: 'session.start', sessionContext, ...more });

/** What the server answers to the messages, by its type. */
async function send(...messages: (string | Buffer)[]): Promise<string[]> {
  const socket = await app.injectWS(`/speech/scenario-dialogue/realtime?accessToken=${accessToken}`);
  const answers: string[] = [];
  const isAnswered = new Promise((resolve) => {
    socket.on('message', (data) => resolve(answers.push(JSON.parse(data.toString()).type)));
  });
  for (const message of messages) socket.send(message);
  await isAnswered;
  socket.terminate();
  return answers;
}

// Whoever throws in a socket's listener ends the whole process.
test.each([
  ['hello'],
  ['null'],
  [Buffer.from([0, 255, 1])],
  [start()],
  [start({ scenarioId: 'unknown' })],
  [start({ scenarioId: '../../package' })],
  [start({ scenarioId: 'coffee' }, { resumeContext: { messages: [null] } })],
])('the message %s is refused, and the next learner can talk', async (message) => {
  jest.spyOn(console, 'error').mockImplementation();
  expect(await send(message)).toEqual(['error']);
  expect(await send(start({ scenarioId: 'coffee', voice: 'Tina' }))).toEqual(['session.started']);
});
