import { MicrophonePermissionError, type VoiceRecorder } from '@/audio/createVoiceRecorder';
import { hideSpeechProviderDetails } from '@/audio/hideSpeechProviderDetails';
import { readStableVoiceRecordingFile } from '@/audio/voiceRecordingFile';
import { base64ByteLength } from '@/platform/files/base64ByteLength';
import { deleteFile } from '@/platform/files/fileStore';
import { askAgain, isLost } from '@/session/askAgain';
import type { SignedInLearner } from '@/session/asker';
import { readLearnerMessage } from '@/session/requestErrors';
import {
  createFollowReadingHistoryRecordId,
  saveFollowReadingHistoryRecord,
} from '@/storage/followReadingHistory';
import {
  createFollowReadingUploadToken,
  fetchFollowReadingAssessment,
  submitFollowReadingAssessment,
  uploadFollowReadingAudio,
} from './followReadingApi';
import type { FollowReadingTarget } from './followReadingRecords';
import {
  advanceFollowReading,
  hasReachedRecordingLimit,
  IDLE_FOLLOW_READING,
  type FollowReadingAttempt,
  type FollowReadingEvent,
} from './followReadingState';

const COUNTDOWN_INTERVAL_MS = 120;
const SHORTEST_RECORDING_MS = 350;
const ASSESSMENT_READS = 24;
const ASSESSMENT_INTERVAL_MS = 1_500;
/** A WAV file that holds nothing but its header. */
const EMPTY_WAV_BYTES = 44;
const NO_PERMISSION = '需要麦克风权限才能进行跟读评估。';
const NOT_ENDED = '录音结束失败，请重试。';
const NOTHING_HEARD = '没有采集到录音，请确认麦克风可用。';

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

  const submitRecording = async (operation: number, attempt: FollowReadingAttempt, durationMs: number) => {
    const uri = await endRecording().catch((failure: unknown) => {
      throw new Error(formatFollowReadingError(failure, NOT_ENDED));
    });
    if (durationMs < SHORTEST_RECORDING_MS) throw new Error('录音太短，请完整跟读当前句子。');
    const recording = await readRecording(uri);
    if (!isCurrent(operation)) return;
    send({ type: 'recordingRead', operation, uri: recording.uri });
    if (!isUsableFollowReadingRecording(recording)) throw new Error(NOTHING_HEARD);

    const { learner, target, requestId } = attempt;
    const { segmentIndex, sourceHash } = target;
    const { audioBase64, audioMimeType, byteSize } = recording;
    send({ type: 'uploading', operation });
    // Whoever has read the sentence aloud needn't do so again for one lost request.
    const token = await askAgain(() =>
      createFollowReadingUploadToken(learner.accessToken, target, {
        segmentIndex,
        sourceHash,
        mimeType: audioMimeType,
        byteSize,
        durationMs,
        requestId,
      }),
    );
    if (!isCurrent(operation)) return;

    // In this order: what the learner finds among the own recordings has arrived at the server.
    await askAgain(() => uploadFollowReadingAudio(token, audioBase64));
    const audio = { audioMimeType, audioByteSize: byteSize, audioDurationMs: durationMs };
    await keepRecording(attempt, { ...audio, audioBase64 });
    if (!isCurrent(operation)) return;
    send({ type: 'submitting', operation });
    const assessment = await askAgain(() =>
      submitFollowReadingAssessment(learner.accessToken, target, {
        segmentIndex,
        sourceHash,
        objectKey: token.objectKey,
        ...audio,
        idempotencyKey: requestId,
      }),
    );
    send({ type: 'assessed', operation, assessment });
    await pollFollowReadingAssessment(operation, attempt, assessment.id);
  };

  const pollFollowReadingAssessment = async (
    operation: number,
    { learner, target }: FollowReadingAttempt,
    assessmentId: string,
  ) => {
    for (let read = 0; read < ASSESSMENT_READS; read += 1) {
      if (read > 0) await new Promise((resolve) => setTimeout(resolve, ASSESSMENT_INTERVAL_MS));
      if (!isCurrent(operation)) return;
      const assessment = await fetchFollowReadingAssessment(learner.accessToken, target, assessmentId).catch(
        (failure: unknown) => {
          if (!isLost(failure)) throw failure;
        },
      );
      if (!assessment) continue; // The next read may arrive.
      send({ type: 'assessed', operation, assessment });
      if (assessment.status === 'completed' || assessment.status === 'failed') return;
    }
    send({ type: 'delayed', operation });
  };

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
        await submitRecording(operation, attempt, recordedMs);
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
        await pollFollowReadingAssessment(operation, attempt, assessment.id);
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

async function readRecording(uri: string | null) {
  if (!uri) throw new Error(NOTHING_HEARD);
  try {
    const { audioBase64, mimeType } = await readStableVoiceRecordingFile(uri);
    return { uri, audioBase64, audioMimeType: mimeType, byteSize: base64ByteLength(audioBase64) };
  } catch {
    throw new Error('录音文件读取失败，请重新录制。');
  }
}

async function keepRecording(
  { learner, target }: FollowReadingAttempt,
  audio: { audioBase64: string; audioMimeType: string; audioByteSize: number; audioDurationMs: number },
): Promise<void> {
  const { targetType, targetId, segmentIndex, russianText, chineseText } = target;
  const sentence = { userId: learner.userId, targetType, targetId, segmentIndex };
  try {
    await saveFollowReadingHistoryRecord({
      id: createFollowReadingHistoryRecordId(sentence),
      ...sentence,
      russianText,
      chineseText,
      createdAt: new Date().toISOString(),
      ...audio,
    });
  } catch {
    throw new Error('录音已上传，但本地保存失败，请检查存储空间。');
  }
}

export function isUsableFollowReadingRecording(recording: {
  audioMimeType: string;
  byteSize: number;
}): boolean {
  return recording.byteSize > (recording.audioMimeType === 'audio/wav' ? EMPTY_WAV_BYTES : 0);
}

function createFollowReadingRequestId(targetId: string, segmentIndex: number): string {
  return [targetId, segmentIndex, Date.now(), Math.random().toString(36).slice(2, 10)].join('-');
}

/** What the learner reads of a failure: nothing of the engine behind it, and no English. */
export function formatFollowReadingError(failure: unknown, fallback: string): string {
  return hideSpeechProviderDetails(readLearnerMessage(failure), fallback);
}
