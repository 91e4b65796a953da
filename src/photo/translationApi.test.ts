import { answerRequests } from '../../test/answerRequests';
import { base64ByteLength } from '@/platform/files/base64ByteLength';
import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { normalizeOcrText } from './normalizeOcrText';
import { mimeTypeFromUri, normalizeImageMimeType, stripDataUrlPrefix } from './pictureUpload';
import { recognizeImageTextBase64, translateText } from './translationApi';

const REQUEST = { sourceLanguage: 'ru', targetLanguage: 'zh', text: 'чай', idempotencyKey: 'text-1' };
const TEA = { inputMode: 'text', translatedText: '茶' };
const RUNNING = { jobId: 'job/1', status: 'processing' };

type Answer = { status?: number; body?: unknown };

/** The first answer, then one for each question after the job; the last one again and again. */
function answerJob(first: unknown, ...polled: Answer[]) {
  const pollTimes: number[] = [];
  const requests = answerRequests(({ url }) => {
    if (url.endsWith('/translate')) return { body: first };
    if (url.endsWith('/timeout')) return { body: { ...RUNNING, status: 'completed', result: TEA } };
    pollTimes.push(Date.now());
    return polled[Math.min(pollTimes.length, polled.length) - 1]!;
  });
  return { requests, pollTimes };
}

beforeAll(unlockPrivacyNetworkForSession);
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test.each([
  { answer: TEA, because: 'the result may come at once' },
  { answer: { ...RUNNING, status: 'completed', result: TEA }, because: 'so may a finished job' },
])('no question follows: $because', async ({ answer }) => {
  const { requests } = answerJob(answer);
  expect(await translateText('token', REQUEST)).toEqual(TEA);
  expect(requests).toHaveLength(1);
});

test('a server in trouble is asked again after 600 and 1200 ms, an answer of 404 ends the job', async () => {
  const trouble = answerJob(
    RUNNING,
    { status: 503 },
    { status: 503 },
    { body: { status: 'completed', result: TEA } },
  );
  const translation = translateText('token', REQUEST);
  await jest.advanceTimersByTimeAsync(2_800);
  expect(await translation).toEqual(TEA);
  const [first = 0, ...others] = trouble.pollTimes;
  expect(others.map((time) => time - first)).toEqual([600, 1_800]);

  const gone = answerJob(RUNNING, { status: 404 });
  const failure = translateText('token', REQUEST).catch((error: unknown) => error);
  await jest.advanceTimersByTimeAsync(1_000);
  expect(await failure).toMatchObject({ status: 404 });
  expect(gone.pollTimes).toHaveLength(1);
});

test('a job that never ends is given up once, after three minutes', async () => {
  const { requests, pollTimes } = answerJob(RUNNING, { body: RUNNING });
  const translation = translateText('token', REQUEST);
  await jest.advanceTimersByTimeAsync(179_000);
  expect(pollTimes).toHaveLength(179);
  await jest.advanceTimersByTimeAsync(1_000);
  expect(await translation).toEqual(TEA);
  expect(requests.filter(({ url }) => url.endsWith('/jobs/job%2F1/timeout'))).toHaveLength(1);
});

test('a translation is no answer to the question what a picture says', async () => {
  const translated = { inputMode: 'image', recognizedText: 'чай', translatedText: '茶' };
  answerRequests(({ url }) =>
    url.endsWith('token')
      ? { body: { uploadUrl: 'https://store.test/1', uploadHeaders: {}, objectKey: '1' } }
      : { body: translated },
  );
  await expect(recognizeImageTextBase64('token', '/9j/', REQUEST)).rejects.toMatchObject({
    message: '图片文字识别任务返回异常。',
    status: 200,
  });
});

test.each([
  { text: '```text\nПривет,\nмир\n```', expected: 'Привет, мир' },
  { text: 'раз\r\n\r\nдва  \t три\tчетыре ', expected: 'раз два три\tчетыре' },
  {
    text: 'Кто-\nнибудь любит дожд-\r\nли́вое лето -\nда?',
    expected: 'Кто-нибудь любит дождли́вое лето - да?',
  },
  { text: '```', expected: '' },
])('a recognised text becomes one line: $expected', ({ text, expected }) => {
  expect(normalizeOcrText(text)).toBe(expected);
});

test('a picture is announced with its true size and kind', () => {
  expect(['', 'AAAA', 'AAA=', 'AA==', 'AA A=\n'].map(base64ByteLength)).toEqual([0, 3, 2, 1, 2]);
  expect(stripDataUrlPrefix('data:image/jpeg;base64,/9\nj/ ')).toBe('/9j/');
  expect([' IMAGE/JPG ', 'image/gif', undefined, 'image/webp'].map(normalizeImageMimeType)).toEqual([
    'image/jpeg',
    'image/jpeg',
    'image/jpeg',
    'image/webp',
  ]);
  expect(['file:///a.PNG', 'blob:x'].map(mimeTypeFromUri)).toEqual(['image/png', 'image/jpeg']);
});
