import { readStableVoiceRecordingFile } from '@/audio/voiceRecordingFile';
import { base64ByteLength } from '@/platform/files/base64ByteLength';
import { askAgain, isLost } from '@/session/askAgain';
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
import type { FollowReadingAttempt, FollowReadingReport } from './followReadingState';

const SHORTEST_RECORDING_MS = 350;
const ASSESSMENT_READS = 24;
const ASSESSMENT_INTERVAL_MS = 1_500;
/** Also when each read is lost after a long wait. */
const LONGEST_ASSESSMENT_MS = 60_000;
/** A WAV file that holds nothing but its header. */
const EMPTY_WAV_BYTES = 44;
const NOTHING_HEARD = '没有采集到录音，请确认麦克风可用。';

/** From one press to its score. Once another has taken its place, what it reports changes nothing. */
export type FollowReadingOperation = {
  isCurrent: () => boolean;
  report: (event: FollowReadingReport) => void;
};

/** Sends a recording, keeps it and waits for its score. */
export async function assessRecording(
  operation: FollowReadingOperation,
  attempt: FollowReadingAttempt,
  { uri, durationMs }: { uri: string | null; durationMs: number },
): Promise<void> {
  if (durationMs < SHORTEST_RECORDING_MS) throw new Error('录音太短，请完整跟读当前句子。');
  const recording = await readRecording(uri);
  if (!operation.isCurrent()) return;
  operation.report({ type: 'recordingRead', uri: recording.uri });
  if (!isUsableFollowReadingRecording(recording)) throw new Error(NOTHING_HEARD);

  const { learner, target, requestId } = attempt;
  const { segmentIndex, sourceHash } = target;
  const { audioBase64, audioMimeType, byteSize } = recording;
  operation.report({ type: 'uploading' });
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
  if (!operation.isCurrent()) return;

  // In this order: what the learner finds among the own recordings has arrived at the server.
  await askAgain(() => uploadFollowReadingAudio(token, audioBase64));
  const audio = { audioMimeType, audioByteSize: byteSize, audioDurationMs: durationMs };
  await keepRecording(attempt, { ...audio, audioBase64 });
  if (!operation.isCurrent()) return;
  operation.report({ type: 'submitting' });
  const assessment = await askAgain(() =>
    submitFollowReadingAssessment(learner.accessToken, target, {
      segmentIndex,
      sourceHash,
      objectKey: token.objectKey,
      ...audio,
      idempotencyKey: requestId,
    }),
  );
  operation.report({ type: 'assessed', assessment });
  await pollFollowReadingAssessment(operation, attempt, assessment.id);
}

/** Asks until the sentence is scored, for as long as learners like to wait. */
export async function pollFollowReadingAssessment(
  operation: FollowReadingOperation,
  { learner, target }: FollowReadingAttempt,
  assessmentId: string,
): Promise<void> {
  const endMs = Date.now() + LONGEST_ASSESSMENT_MS;
  for (let read = 0; read < ASSESSMENT_READS && Date.now() < endMs; read += 1) {
    if (read > 0) await new Promise((resolve) => setTimeout(resolve, ASSESSMENT_INTERVAL_MS));
    if (!operation.isCurrent()) return;
    const assessment = await fetchFollowReadingAssessment(learner.accessToken, target, assessmentId).catch(
      (failure: unknown) => {
        if (!isLost(failure)) throw failure;
      },
    );
    if (!assessment) continue; // The next read may arrive.
    operation.report({ type: 'assessed', assessment });
    if (assessment.status === 'completed' || assessment.status === 'failed') return;
  }
  operation.report({ type: 'delayed' });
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
