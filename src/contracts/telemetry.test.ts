/*
 * States what may leave the device in telemetry and what must be held back. Free text keeps its
 * wording but loses credentials, phone numbers and mail addresses; properties, stack lines, error
 * names and screen names are instead reduced to known forms. Action names and date ranges are
 * checked for consistency. Many rows pair a secret with a near miss, so that a wider pattern fails
 * as surely as a narrower one.
 */
import {
  isValidTelemetryActionName,
  normalizeTelemetryDateRange,
  normalizeTelemetryErrorMessage,
  normalizeTelemetryScreenName,
  sanitizeTelemetryProperties,
  sanitizeTelemetryStack,
  sanitizeTelemetryString,
} from '@/contracts';

/**
 * Node's base64url leaves out the "=" padding, as the parts of a JWT require.
 */
const encode = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url');
const JWT = `${encode({ alg: 'HS256' })}.${encode({ sub: '42' })}.c2lnbmF0dXJl`;
/**
 * The closing dot belongs to the token: the signature is empty, but the place for it remains.
 */
const UNSIGNED_JWT = `${encode({ alg: 'none' })}.${encode({ sub: '42' })}.`;
/**
 * Assembled from pieces, 24 characters after the prefix, so no complete key stands in the source.
 */
const SERVICE_KEY = `sk-${'a1'.repeat(12)}`;

// Near misses mark the limits: eleven digits are a phone number, twelve are not, and the dots of
// "1.2.3" make no token. A telling name is enough to hide its value, as with "at home", which is
// no address. Names, quotes and neighbouring members survive; the number 7 is replaced without
// gaining quotes. In the encoded query, `access%5Ftok%65n` must be understood as `access_token`
// yet remain as it was written.
test.each([
  { text: 'Authorization: Bearer abc.def-1=', told: 'Authorization: [REDACTED]' },
  { text: 'basic dXNlcjpwYXNz', told: '[REDACTED]' },
  { text: `key ${SERVICE_KEY}, AKIA${'A1'.repeat(8)}`, told: 'key [REDACTED], [REDACTED]' },
  { text: `got ${JWT}`, told: 'got [REDACTED]' },
  { text: `session.${JWT}`, told: 'session.[REDACTED]' },
  { text: UNSIGNED_JWT, told: '[REDACTED]' },
  { text: 'version 1.2.3 of index.android.bundle', told: 'version 1.2.3 of index.android.bundle' },
  { text: 'call 13812345678 or 138123456789', told: 'call [REDACTED] or 138123456789' },
  { text: 'from <anna.petrova+ru@mail.example.com>', told: 'from <[REDACTED]>' },
  { text: '/me?access_token=abc&page=2', told: '/me?access_token=[REDACTED]&page=2' },
  { text: '/me?access%5Ftok%65n=abc&page=2', told: '/me?access%5Ftok%65n=[REDACTED]&page=2' },
  { text: '{"password": "a \\"b\\" c", "page": 2}', told: '{"password": "[REDACTED]", "page": 2}' },
  {
    text: '{"user":{"userEmail":"at home","x-api-key":7}}',
    told: '{"user":{"userEmail":"[REDACTED]","x-api-key":[REDACTED]}}',
  },
  { text: 'Error: login failed: password=abc', told: 'Error: login failed: password=[REDACTED]' },
])('of «$text» is told «$told»', ({ text, told }) => {
  expect(sanitizeTelemetryString(text)).toBe(told);
});

// These pieces begin a pattern again and again without completing it. A search that rescans the
// rest from every start would need about 200,000² / 2 = 20 billion steps, far beyond the generous
// five seconds.
test.each(['a', 'a.', 'a@', '"token":"', 'token:', '[', ' ', 'Bearer '])(
  'a text of 200,000 characters «%s» is read in no time',
  (piece) => {
    // `repeat` drops the fraction: the nine characters of `"token":"` fit 22,222 times, which
    // makes 199,998.
    const text = piece.repeat(200_000 / piece.length);
    const began = performance.now();
    sanitizeTelemetryString(text);
    // The leading "at " lets the text start like a stack frame.
    sanitizeTelemetryStack(`at ${text}`);
    expect(performance.now() - began).toBeLessThan(5_000);
  },
);

// Values are dropped, not repaired: the text "404" is no status, and 99 and 600 lie outside the
// range. A duration of 86,400,000 ms, one full day, is still kept. "toString" exists on ordinary
// objects through their prototype, so it must not be taken for a known event; likewise, an
// inherited `mode` does not count as given.
test.each([
  {
    event: 'app_error app.error',
    given: { code: ' network-error ', status: 503, method: 'GET' },
    kept: { method: 'GET', status: 503, code: 'network-error' },
  },
  {
    event: 'app_error app.error',
    given: { code: 'anna@example.com', status: 600, method: 'BREW', url: '/me' },
    kept: {},
  },
  { event: 'app_error app.error', given: { code: '13812345678', status: '404' }, kept: {} },
  { event: 'app_error app.error', given: { code: { token: 'abc' }, status: 99 }, kept: {} },
  { event: 'app_error app.error', given: { code: 'note:password:abc' }, kept: {} },
  {
    event: 'screen_leave screen.leave',
    given: { durationMs: 86_400_000, text: 'привет' },
    kept: { durationMs: 86_400_000 },
  },
  { event: 'screen_leave screen.leave', given: { durationMs: 1.5 }, kept: {} },
  {
    event: 'ui_action question.answer.submit',
    given: { correct: 'true', questionType: 'choice' },
    kept: { questionType: 'choice' },
  },
  { event: 'ui_action toString', given: { mode: 'radio' }, kept: {} },
  { event: 'ui_action wordbook.study.start', given: Object.create({ mode: 'radio' }), kept: {} },
  { event: 'app_error app.error', given: ['code'], kept: {} },
])('with $event of $given go $kept', ({ event, given, kept }) => {
  // One table column holds both type and name, separated by a blank.
  const [type = '', name = ''] = event.split(' ');
  expect(sanitizeTelemetryProperties(type, name, given)).toEqual(kept);
});

// Of a path just the file name, line and column remain, since folders can carry a user's name.
// Lines with a web address, a query, a text file or extra words before the bracket yield nothing
// at all.
test.each([
  {
    line: 'at login (address at /data/app/anna/index.android.bundle:1:2345)',
    place: 'index.android.bundle:1:2345',
  },
  { line: 'at async Promise.all (C:\\anna\\src\\login.tsx:10:5)', place: 'login.tsx:10:5' },
  { line: '  at /var/containers/main.jsbundle:7:1', place: 'main.jsbundle:7:1' },
  { line: 'at ?anon_0_ (unknown:0:0)', place: 'unknown:0:0' },
  { line: 'at login (https://example.com/app.js:1:2)', place: undefined },
  { line: 'at login (/app.js?token=abc:1:2)', place: undefined },
  { line: 'at login with anna (/app.js:1:2)', place: undefined },
  { line: 'at login (/home/anna/diary.txt:1:2)', place: undefined },
  { line: 'TypeError: anna is no function', place: undefined },
])('of the stack line «$line» is told $place', ({ line, place }) => {
  // For a row without a place, `&&` passes `undefined` on as the expected result.
  expect(sanitizeTelemetryStack(line)).toBe(place && `at <frame> (${place})`);
});

// The heading "Error: x" is no place and does not use up one of the twenty; five of the 25 frames
// are cut.
test('a stack is told up to its twentieth place', () => {
  const stack = `Error: x\n${'at a (/b.js:1:2)\r\n'.repeat(25)}`;
  expect(sanitizeTelemetryStack(stack)?.split('\n')).toHaveLength(20);
});

// The text behind a known type is replaced, and an unknown type becomes plain "Error", as either
// could carry personal words.
test.each([
  { name: 'TypeError: anna', message: 'TypeError: application-error' },
  { name: 'AnnaError', message: 'Error: application-error' },
  { name: undefined, message: 'Error: application-error' },
])('an error named $name is told as $message', ({ name, message }) => {
  expect(normalizeTelemetryErrorMessage(name)).toBe(message);
});

test('a screen outside the list is unknown', () => {
  expect([' reading ', 'anna', 7].map(normalizeTelemetryScreenName)).toEqual([
    'reading',
    'unknown',
    'unknown',
  ]);
});

// Other event types must leave the action name out; even a repetition of their own event name is
// refused.
test('only actions have an action name, and it is their event’s', () => {
  expect(isValidTelemetryActionName('ui_action', 'wordbook.study.start', 'wordbook.study.start')).toBe(true);
  expect(isValidTelemetryActionName('ui_action', 'wordbook.study.start', undefined)).toBe(false);
  expect(isValidTelemetryActionName('screen_view', 'screen.view', undefined)).toBe(true);
  expect(isValidTelemetryActionName('screen_view', 'screen.view', 'screen.view')).toBe(false);
});

const INVALID_DATES = 'date range must contain valid YYYY-MM-DD dates';
// The limit applies to the difference, not to the days counted: 2024 is a leap year, so January 1
// to March 31 is 30 + 29 + 31 = 90 and passes, and one day more is refused. February 30 has the
// right form but is no date.
test.each([
  { from: '2024-01-01', to: '2024-03-31', refusal: undefined },
  { from: '2024-01-01', to: '2024-04-01', refusal: 'date range must not exceed 90 days' },
  { from: '2024-01-02', to: '2024-01-01', refusal: 'date range from must not be after to' },
  { from: '2024-02-30', to: '2024-03-01', refusal: INVALID_DATES },
  { from: '2024-01-01', to: '2024-1-2', refusal: INVALID_DATES },
])('from $from to $to: $refusal', ({ refusal, ...range }) => {
  // Wrapped in a function so that `toThrow` can catch the error. A good range must come back as
  // the same object, since `toBe` compares identity.
  const normalize = () => normalizeTelemetryDateRange(range);
  if (refusal) expect(normalize).toThrow(refusal);
  else expect(normalize()).toBe(range);
});
