import { MicrophonePermissionError, type VoiceRecorder } from '@/audio/createVoiceRecorder';
import { hideSpeechProviderDetails } from '@/audio/hideSpeechProviderDetails';
import { deleteFile } from '@/platform/files/fileStore';
import type { SignedInLearner } from '@/session/asker';
import { readLearnerMessage } from '@/session/requestErrors';
import { assessRecording, pollFollowReadingAssessment, type FollowReadingOperation } from './assessRecording';
import type { FollowReadingTarget } from './followReadingRecords';
import {
  advanceFollowReading,
  hasReachedRecordingLimit,
  IDLE_FOLLOW_READING,
  type FollowReadingEvent,
} from './followReadingState';

const COUNTDOWN_INTERVAL_MS = 120;
const NO_PERMISSION = '需要麦克风权限才能进行跟读评估。';
const NOT_ENDED = '录音结束失败，请重试。';

export type FollowReadingSession = ReturnType<typeof createFollowReadingSession>;

type Press = {
  microphone: VoiceRecorder;
  learner: SignedInLearner | null;
  target: FollowReadingTarget | null;
  maxRecordingMs: number;
  /** Silences the former recording, before the microphone opens. */
  silence: () => Promise<unknown>;
};

/** Records a sentence, sends it and waits for its score: does what the states of `advanceFollowReading` stand for. */
export function createFollowReadingSession() {
  let state = IDLE_FOLLOW_READING;
  const listeners = new Set<() => void>();
  const send = (event: FollowReadingEvent) => {
    state = advanceFollowReading(state, event);
    listeners.forEach((listener) => listener());
  };
  const isCurrent = (operation: number) => operation === state.operation;

  /** Ends the present recording, however often it is asked, and gives its file. */
  let endRecording: () => Promise<string | null> = noRecording;
  /** The history keeps a copy of its own. */
  const discardRecording = async () => {
    const ended = endRecording();
    endRecording = noRecording;
    const uri = await ended;
    if (uri) await deleteFile(uri);
  };
  const reset = () => void discardRecording().catch(() => {}); // Nobody is left to tell.

  const startRecording = async (operation: number, { microphone, silence }: Press) => {
    try {
      const isOpen = await microphone.start(silence, () => isCurrent(operation) && !state.isReleased);
      if (!isOpen) return send({ type: 'calledOff', operation });
      endRecording = endOnce(microphone);
      send({ type: 'recordingStarted', operation, nowMs: Date.now() });
      followTime(operation);
    } catch (failure) {
      const isRefused = failure instanceof MicrophonePermissionError;
      failWith(operation, isRefused ? new Error(NO_PERMISSION) : failure, '录音启动失败，请重试。');
    }
  };

  const followTime = (operation: number) => {
    const timer = setInterval(() => {
      send({ type: 'ticked', operation, nowMs: Date.now() });
      const isRecording = isCurrent(operation) && state.status === 'recording';
      if (isRecording && !hasReachedRecordingLimit(state)) return;
      clearInterval(timer);
      if (isRecording) endRecording().catch((failure: unknown) => failWith(operation, failure, NOT_ENDED));
    }, COUNTDOWN_INTERVAL_MS);
  };

  const failWith = (operation: number, failure: unknown, fallback: string) =>
    send({ type: 'failed', operation, errorText: formatFollowReadingError(failure, fallback) });

  const trackOperation = (operation: number): FollowReadingOperation => ({
    isCurrent: () => isCurrent(operation),
    report: (event) => send({ ...event, operation }),
  });

  return {
    read: () => state,
    subscribe: (listener: () => void) => {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },

    press: async (press: Press) => {
      const { learner, target, maxRecordingMs } = press;
      const before = state.operation;
      const requestId = target ? createFollowReadingRequestId(target.targetId, target.segmentIndex) : '';
      send({ type: 'pressed', learner, target, maxRecordingMs, requestId });
      const { operation } = state;
      if (operation === before) return;
      reset();
      await startRecording(operation, press);
    },

    release: async (learner: SignedInLearner | null) => {
      const { status: before, operation } = state;
      send({ type: 'released', learner, nowMs: Date.now() });
      const { status, attempt, recordedMs } = state;
      if (before !== 'recording') return;
      if (status !== 'finalizing' || !attempt) return reset();
      try {
        const uri = await endRecording().catch((failure: unknown) => {
          throw new Error(formatFollowReadingError(failure, NOT_ENDED));
        });
        await assessRecording(trackOperation(operation), attempt, { uri, durationMs: recordedMs });
      } catch (failure) {
        failWith(operation, failure, '跟读评估提交失败，请稍后重试。');
      }
    },

    refresh: async (learner: SignedInLearner | null) => {
      const { status: before } = state;
      if (before !== 'delayed') return;
      send({ type: 'refreshed', learner });
      const { status, operation, attempt, assessment } = state;
      if (status === 'failed' || !attempt || !assessment) return;
      try {
        await pollFollowReadingAssessment(trackOperation(operation), attempt, assessment.id);
      } catch (failure) {
        failWith(operation, failure, '跟读评估状态刷新失败，请稍后重试。');
      }
    },

    close: () => {
      send({ type: 'closed' });
      reset();
    },
  };
}

const noRecording = async () => null;

/** The finger and the time limit may both end a recording. */
function endOnce(microphone: VoiceRecorder): () => Promise<string | null> {
  let ended: Promise<string | null> | undefined;
  return () => (ended ??= microphone.finish().then(({ uri }) => uri));
}

function createFollowReadingRequestId(targetId: string, segmentIndex: number): string {
  return [targetId, segmentIndex, Date.now(), Math.random().toString(36).slice(2, 10)].join('-');
}

/** What the learner reads of a failure: nothing of the engine behind it, and no English. */
export function formatFollowReadingError(failure: unknown, fallback: string): string {
  return hideSpeechProviderDetails(readLearnerMessage(failure), fallback);
}
