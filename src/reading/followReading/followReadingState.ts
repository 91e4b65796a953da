import type { SignedInLearner } from '@/session/asker';
import { cleanPodcastSubtitleText } from '../podcasts/podcastCues';
import type { FollowReadingAssessment, FollowReadingTarget } from './followReadingRecords';

/** From pressing the microphone to the score. */
export type FollowReadingSheetStatus =
  | 'idle'
  | 'starting'
  | 'recording'
  | 'finalizing'
  | 'uploading'
  | 'queued'
  | 'processing'
  /** The server takes its time: the learner may ask again. */
  | 'delayed'
  | 'complete'
  | 'failed';

/** What was there when the microphone was pressed: the page may show another sentence before the score is here. */
export type FollowReadingAttempt = {
  learner: SignedInLearner;
  target: FollowReadingTarget;
  maxRecordingMs: number;
  requestId: string;
};

export type FollowReadingState = {
  status: FollowReadingSheetStatus;
  /** Goes up with each press and when the sheet closes. What an older operation reports changes nothing. */
  operation: number;
  attempt: FollowReadingAttempt | null;
  /** The learner let go before the microphone was open. */
  isReleased: boolean;
  startedAtMs: number;
  /** How long the recording is, which is never longer than its limit. */
  recordedMs: number;
  /** The learner's own recording, once it can be played. */
  recordingUri: string | null;
  assessment: FollowReadingAssessment | null;
  errorText: string | null;
};

export type FollowReadingEvent =
  // What the learner does.
  | {
      type: 'pressed';
      learner: SignedInLearner | null;
      target: FollowReadingTarget | null;
      maxRecordingMs: number;
      requestId: string;
    }
  | { type: 'released'; learner: SignedInLearner | null; nowMs: number }
  | { type: 'refreshed'; learner: SignedInLearner | null }
  | { type: 'closed' }
  // What comes of it.
  | ({ operation: number } & FollowReadingReport);

export type FollowReadingReport =
  | { type: 'recordingStarted' | 'ticked'; nowMs: number }
  | { type: 'calledOff' | 'uploading' | 'submitting' | 'delayed' }
  | { type: 'recordingRead'; uri: string }
  | { type: 'assessed'; assessment: FollowReadingAssessment }
  | { type: 'failed'; errorText: string };

const SIGN_IN_FIRST = '请先登录后再使用跟读评估。';

export const IDLE_FOLLOW_READING: FollowReadingState = {
  status: 'idle',
  operation: 0,
  attempt: null,
  isReleased: false,
  startedAtMs: 0,
  recordedMs: 0,
  recordingUri: null,
  assessment: null,
  errorText: null,
};

export function advanceFollowReading(
  state: FollowReadingState,
  event: FollowReadingEvent,
): FollowReadingState {
  if ('operation' in event && event.operation !== state.operation) return state;
  const { status, attempt } = state;

  switch (event.type) {
    case 'pressed': {
      if (status !== 'idle' && status !== 'complete' && status !== 'failed') return state;
      const { learner, target, maxRecordingMs, requestId } = event;
      if (!learner) return fail(state, SIGN_IN_FIRST);
      if (!isFollowReadable(target)) return fail(state, '播放到字幕句子后再开始跟读。');
      return {
        ...IDLE_FOLLOW_READING,
        status: 'starting',
        operation: state.operation + 1,
        attempt: { learner, target, maxRecordingMs, requestId },
      };
    }

    case 'released': {
      if (status === 'starting') return { ...state, isReleased: true };
      if (status !== 'recording' || !attempt) return state;
      const next = goOnAs(event.learner, state);
      return next.status === 'failed'
        ? next
        : { ...next, status: 'finalizing', recordedMs: measureRecording(state, event.nowMs) };
    }

    case 'refreshed':
      if (status !== 'delayed' || !state.assessment) return state;
      return goOnAs(event.learner, { ...state, status: resolveAssessmentStatus(state.assessment) });

    case 'closed':
      return { ...IDLE_FOLLOW_READING, operation: state.operation + 1 };

    case 'recordingStarted':
      return { ...state, status: 'recording', startedAtMs: event.nowMs };

    case 'ticked':
      // At the limit the recorder stops, but the recording is sent when the learner lets go.
      return status === 'recording' ? { ...state, recordedMs: measureRecording(state, event.nowMs) } : state;

    case 'calledOff':
      return { ...state, status: 'idle' };

    case 'recordingRead':
      return { ...state, recordingUri: event.uri };

    case 'uploading':
      return { ...state, status: 'uploading' };

    case 'submitting':
      return { ...state, status: 'queued' };

    case 'assessed':
      return {
        ...state,
        status: resolveAssessmentStatus(event.assessment),
        assessment: event.assessment,
      };

    case 'delayed':
      return { ...state, status: 'delayed' };

    case 'failed':
      return fail(state, event.errorText);
  }
}

/** The learner's part is done, the server's isn't. */
export function isFollowReadingBusy(status: FollowReadingSheetStatus): boolean {
  return ['finalizing', 'uploading', 'queued', 'processing', 'delayed'].includes(status);
}

/** Whether there is something to read aloud. */
export function isFollowReadable(target: FollowReadingTarget | null): target is FollowReadingTarget {
  return cleanPodcastSubtitleText(target?.russianText) !== '';
}

export function hasReachedRecordingLimit({ attempt, recordedMs }: FollowReadingState): boolean {
  return attempt !== null && recordedMs >= attempt.maxRecordingMs;
}

function measureRecording({ attempt, startedAtMs }: FollowReadingState, nowMs: number): number {
  return Math.min(Math.max(0, nowMs - startedAtMs), attempt?.maxRecordingMs ?? 0);
}

/** The session may have ended since the press, be another learner's, or have a newer token. */
function goOnAs(learner: SignedInLearner | null, state: FollowReadingState): FollowReadingState {
  const { attempt } = state;
  if (!learner || learner.userId !== attempt?.learner.userId) return fail(state, SIGN_IN_FIRST);
  return { ...state, attempt: { ...attempt, learner } };
}

function fail(state: FollowReadingState, errorText: string): FollowReadingState {
  return { ...state, status: 'failed', errorText };
}

function resolveAssessmentStatus({ status }: FollowReadingAssessment) {
  if (status === 'completed') return 'complete';
  return status === 'failed' || status === 'processing' ? status : 'queued';
}
