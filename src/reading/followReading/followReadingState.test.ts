/*
 * Replays lists of events through the reducer and checks the state that comes out. No recorder,
 * clock or server is involved, because times and reports arrive as event fields. The fixtures
 * describe one attempt by one learner, and since the idle state counts from operation 0, the first
 * press makes it operation 1.
 */
import type { FollowReadingTarget } from './followReadingRecords';
import {
  advanceFollowReading,
  hasReachedRecordingLimit,
  IDLE_FOLLOW_READING,
  type FollowReadingEvent,
} from './followReadingState';

const target: FollowReadingTarget = {
  id: '1',
  targetType: 'readingArticle',
  targetId: 'nevsky',
  segmentIndex: 2,
  sourceHash: null,
  russianText: 'Пора домой.',
  chineseText: null,
  trackId: 'nevsky:2',
};
const learner = { userId: 'lin', accessToken: 'first' };

const pressed: FollowReadingEvent = {
  type: 'pressed',
  learner,
  target,
  maxRecordingMs: 3_000,
  requestId: 'nevsky-2',
};
/**
 * The recording starts at 1000, so lengths below are the given time minus 1000.
 */
const started: FollowReadingEvent = { type: 'recordingStarted', operation: 1, nowMs: 1_000 };
const released = (nowMs: number): FollowReadingEvent => ({ type: 'released', learner, nowMs });
const assessed = (status: string, operation = 1): FollowReadingEvent => ({
  type: 'assessed',
  operation,
  assessment: { id: 'a', status },
});

/**
 * reduce also hands over an index and the array, which the reducer ignores as it takes two
 * parameters.
 */
const run = (...events: FollowReadingEvent[]) => events.reduce(advanceFollowReading, IDLE_FOLLOW_READING);

test('nothing that an older attempt reports changes a newer one', () => {
  // A press is accepted again only from idle, complete or failed, so the first attempt has to fail
  // before the second can become operation 2.
  const second = run(pressed, started, released(3_000), assessed('failed'), pressed);
  expect(second).toMatchObject({ status: 'starting', operation: 2, assessment: null });

  const late: FollowReadingEvent[] = [
    started,
    assessed('completed'),
    { type: 'recordingRead', operation: 1, uri: 'file:///old' },
    { type: 'submitting', operation: 1 },
    { type: 'delayed', operation: 1 },
    { type: 'failed', operation: 1, errorText: 'old' },
  ];
  // toBe asks for the same object: a stale event must return the state itself, not an equal copy.
  expect(late.reduce(advanceFollowReading, second)).toBe(second);
});

test('letting go before the microphone is open is remembered until it is', () => {
  expect(run(pressed, released(0))).toMatchObject({ status: 'starting', isReleased: true });
});

test('a recording is as long as it was held, and never longer than its limit', () => {
  // 2500 - 1000 = 1500, below the limit of 3000.
  expect(run(pressed, started, released(2_500)).recordedMs).toBe(1_500);

  // 4050 - 1000 = 3050 is capped at 3000, which counts as reaching the limit while the status
  // stays 'recording'.
  const full = run(pressed, started, { type: 'ticked', operation: 1, nowMs: 4_050 });
  expect(full.status).toBe('recording');
  expect(hasReachedRecordingLimit(full)).toBe(true);
  expect(advanceFollowReading(full, released(6_000))).toMatchObject({
    status: 'finalizing',
    recordedMs: 3_000,
  });
});

test.each([
  { who: 'nobody', now: null },
  { who: 'somebody else', now: { userId: 'wang', accessToken: 'other' } },
])('a recording is not sent when $who is signed in at its end', ({ now }) => {
  // The learner at the release is compared by user id with the one who pressed, and both cases end
  // in the same failure.
  expect(run(pressed, started, { type: 'released', learner: now, nowMs: 3_000 })).toMatchObject({
    status: 'failed',
    errorText: '请先登录后再使用跟读评估。',
  });
});

test('one gesture that reports its end twice sends one recording', () => {
  const once = run(pressed, started, released(3_000));
  // The second release finds the status 'finalizing' rather than 'recording' and is ignored.
  expect(advanceFollowReading(once, released(3_100))).toBe(once);
});
