import { answerRequests } from '../../../test/answerRequests';
import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { isAnswered } from '@/session/requestErrors';
import { submitPhotoQuestionFromUri, submitPhotoQuestionText } from './photoQuestionApi';

const QUESTION = { text: 'Где кот?', idempotencyKey: 'text-question:1' };

/** Submits a question whose task is answered so, and lets the time pass. */
async function solve(answer: { status?: number; body?: unknown }, timeMs: number) {
  const polls: number[] = [];
  answerRequests(({ method }) => {
    if (method === 'POST') return { body: { jobId: '1', status: 'queued' } };
    polls.push(Date.now());
    return answer;
  });
  const startedAt = Date.now();
  const outcome = submitPhotoQuestionText('token', QUESTION).catch((failure: unknown) => failure);
  const endedAt = outcome.then(() => Date.now());
  await jest.advanceTimersByTimeAsync(timeMs);
  return { failure: await outcome, tookMs: (await endedAt) - startedAt, polls };
}

beforeAll(unlockPrivacyNetworkForSession);
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('a task that never ends is given up after a minute', async () => {
  const { failure, tookMs, polls } = await solve({ body: { jobId: '1', status: 'processing' } }, 61_000);
  expect(failure).toMatchObject({ message: '拍照解题处理时间较长，请稍后重试。', status: 200 });
  expect([tookMs, polls.length]).toEqual([60_000, 60]);
});

test('a server in trouble is asked three times, with longer and longer waits', async () => {
  const { failure, tookMs, polls } = await solve({ status: 500, body: { code: 'INTERNAL' } }, 5_000);
  expect(failure).toMatchObject({ status: 500 });
  // Nobody knows what becomes of the question, which the server has: it must not be counted twice.
  expect(isAnswered(failure)).toBe(false);
  expect([tookMs, polls.length]).toEqual([1_000 + 500 + 1_000 + 1_500, 3]);
});

test('a picture that is gone is told before anything is sent', async () => {
  const requests = answerRequests(() => ({}));
  await expect(
    submitPhotoQuestionFromUri('token', 'file:///gone.jpg', { idempotencyKey: 'photo-question:1' }),
  ).rejects.toMatchObject({ code: 'PHOTO_QUESTION_IMAGE_READ_FAILED' });
  expect(requests).toEqual([]);
});
