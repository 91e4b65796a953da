import { MicrophonePermissionError, type VoiceRecorder } from '@/audio/createVoiceRecorder';
import type { RecordingReleaseIntent } from '@/audio/recordingDragCancel';
import { readStableVoiceRecordingFile } from '@/audio/voiceRecordingFile';
import { deleteFile } from '@/platform/files/fileStore';
import {
  createDialogueMessage,
  failUserMessage,
  hearUser,
  SCENARIO_DIALOGUE_PENDING_USER_LABEL,
  settleUserMessage,
  type ScenarioDialogueMessage,
} from '../dialogueMessages';
import type { ScenarioDialogueReply } from '../dialogueRecords';
import type { ConversationStore } from './conversationState';
import type { AnswerSound } from './createAnswerSound';
import { createScenarioDialogueIdempotencyKey, type Call } from './createCall';
import type { ConversationMemory } from './createConversationMemory';

/** A touch on the microphone, not a sentence. */
const SCENARIO_DIALOGUE_MIN_RECORDING_MS = 350;
const SHORTEST_RECORDING_LIMIT_MS = 1_000;

const HOLD_TO_SPEAK = '按住说话，松开发送';
const NO_PERMISSION = '需要麦克风权限才能进行情景对话。';
const NOT_RECORDED = '录音没有成功，请再说一次。';

type Answer = { message: ScenarioDialogueMessage; reply: ScenarioDialogueReply };
/** From the press on the microphone to the next one. */
type Turn = { messageId?: string; limit?: ReturnType<typeof setTimeout> };

type TurnParts = {
  store: ConversationStore;
  call: Call;
  memory: ConversationMemory;
  microphone: VoiceRecorder;
  sound: AnswerSound;
};

/**
 * What the learner says, and what is answered. Whatever is waited for belongs to a turn, and changes nothing once
 * another one, or none, has taken its place.
 */
export function createTurns({ store, call, memory, microphone, sound }: TurnParts) {
  const { read, change, changeMessage, hint } = store;
  let turn: Turn | null = null;
  /** Settles when the turn that was sent has been answered, or has failed. */
  let answered: Promise<unknown> = Promise.resolve();

  const drop = () => {
    const wasRecording = read().status === 'recording';
    clearTimeout(turn?.limit);
    // Nobody waits any more for what it is about.
    const sent = read().messages.find(({ id }) => id === turn?.messageId);
    if (sent) changeMessage(sent.id, settleUserMessage(sent.recognizedTranscript ? sent.russian : undefined));
    turn = null;
    change({ status: 'idle' });
    if (wasRecording) void takeRecording(microphone, false);
  };

  const press = async () => {
    const { conversationStatus, status } = read();
    const options = call.readOptions();
    const isFree = status === 'idle' || status === 'playing';
    if (conversationStatus !== 'connected' || !isFree || !options) return;
    const begun: Turn = {};
    turn = begun;
    call.readSession()?.cancelResponse();
    const silenced = sound.silence();
    change({ status: 'starting' });
    try {
      const isOpen = await microphone.start(
        () => silenced,
        () => turn === begun,
      );
      if (!isOpen) return;
    } catch (failure) {
      if (turn !== begun) return;
      // The device refuses: the microphone is as before.
      change({ status: 'idle' });
      hint(failure instanceof MicrophonePermissionError ? NO_PERMISSION : NOT_RECORDED);
      return;
    }
    store.takeHintBack();
    change({ status: 'recording' });
    const limitMs = Math.max(options.maxRecordingMs, SHORTEST_RECORDING_LIMIT_MS);
    begun.limit = setTimeout(() => void finish('send'), limitMs);
  };

  /** The finger and the time limit may both end a recording: whichever comes first finds it. */
  const finish = async (intent: RecordingReleaseIntent) => {
    const sent = turn;
    if (read().status !== 'recording' || !sent) return;
    clearTimeout(sent.limit);
    change({ status: intent === 'send' ? 'sending' : 'idle' });
    const recording = await takeRecording(microphone, intent === 'send');
    if (intent === 'cancel' || turn !== sent) return;
    const exchange = recording.audioBase64 ? exchangeTurn(sent, recording.audioBase64) : undefined;
    answered = Promise.resolve(exchange);
    const answer = await exchange;
    if (turn !== sent) return;
    // With its text the turn is over. Whoever speaks on while the sound is on its way doesn't hear it.
    change({ status: 'idle' });
    if (recording.obstacle) hint(recording.obstacle);
    const playbackRate = call.readOptions()?.playbackRate ?? 1;
    if (answer) await sound.add(answer.message, answer.reply, playbackRate, () => turn === sent);
  };

  /** Sends a turn and adds its answer. */
  const exchangeTurn = async (sent: Turn, audioBase64: string): Promise<Answer | undefined> => {
    const session = call.readSession();
    const options = call.readOptions();
    if (!session || !options) return undefined;
    const question = createDialogueMessage('user', {
      russian: SCENARIO_DIALOGUE_PENDING_USER_LABEL,
      pending: true,
    });
    sent.messageId = question.id;
    store.addMessage(question);

    let reply: ScenarioDialogueReply;
    try {
      session.appendAudio(audioBase64);
      reply = await session.commit(createScenarioDialogueIdempotencyKey());
    } catch {
      if (turn === sent) changeMessage(question.id, failUserMessage());
      return undefined;
    } finally {
      sent.messageId = undefined; // What is heard from now on is not about it.
    }
    if (turn !== sent) return undefined;

    const { assistantText, userTranscript } = reply;
    const message = createDialogueMessage('assistant', { russian: assistantText });
    changeMessage(question.id, settleUserMessage(userTranscript));
    store.addMessage(message);
    if (userTranscript && assistantText.trim()) memory.keep(options, userTranscript, assistantText.trim());
    return { message, reply };
  };

  return {
    press,
    release: (intent: RecordingReleaseIntent) => {
      const { status } = read();
      // Too soon: the microphone closes again by itself, and takes the next press at once.
      if (status === 'starting') {
        drop();
        if (intent === 'send') hint(HOLD_TO_SPEAK);
      }
      if (status === 'recording') void finish(intent);
    },
    drop,
    /** What was sent is answered, or fails by itself, and an answer may be heard to its end. */
    dropUnsent: () => {
      const { status } = read();
      if (status === 'starting' || status === 'recording') drop();
    },
    hear: (transcript: string) => {
      if (transcript.trim()) changeMessage(turn?.messageId, hearUser(transcript.trim()));
    },
    awaitAnswer: () => answered,
  };
}

/** Closes the microphone and gives what was said, or why there is nothing. The file is of no use afterwards. */
async function takeRecording(
  microphone: VoiceRecorder,
  isWanted: boolean,
): Promise<{ audioBase64?: string; obstacle?: string }> {
  try {
    const { uri, durationMs } = await microphone.finish();
    if (!uri) return { obstacle: NOT_RECORDED };
    try {
      if (!isWanted) return {};
      if (durationMs < SCENARIO_DIALOGUE_MIN_RECORDING_MS) return { obstacle: HOLD_TO_SPEAK };
      return await readStableVoiceRecordingFile(uri);
    } finally {
      await deleteFile(uri).catch(() => {});
    }
  } catch {
    return { obstacle: NOT_RECORDED };
  }
}
