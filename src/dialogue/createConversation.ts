import { createAudioRecordingLifecycleCoordinator } from '@/audio/audioRecordingLifecycle';
import type { RecordingReleaseIntent } from '@/audio/recordingDragCancel';
import { getVoiceFileRecordingFormat, readStableVoiceRecordingFile } from '@/audio/voiceRecordingFile';
import type { PlatformAudioPlayer } from '@/platform/sound/audioPlayer.types';
import type { PlatformAudioRecorder } from '@/platform/sound/audioRecorder';
import { deleteFile } from '@/platform/files/fileStore';
import { createSerialQueue } from '@/platform/serialQueue';
import type { SignedInLearner } from '@/session/asker';
import { isToldElsewhere } from '@/session/requestErrors';
import {
  projectScenarioDialogueResumeContext,
  saveCompletedTurn,
  type ScenarioDialogueCompletedTurn,
  type ScenarioDialoguePersistedMessage,
} from '@/storage/scenarioDialogueHistory';
import { createScenarioDialoguePlaybackUri } from '@/storage/scenarioDialogueReplies';
import { createReplyPlayer } from './createReplyPlayer';
import { createTurnRecorder, MicrophonePermissionError } from './createTurnRecorder';
import {
  createDialogueMessage,
  failUserMessage,
  hearUser,
  SCENARIO_DIALOGUE_PENDING_USER_LABEL,
  settleUserMessage,
  type ScenarioDialogueMessage,
} from './dialogueMessages';
import type { ScenarioDialogueReply, ScenarioDialogueSessionContext } from './dialogueRecords';
import {
  startScenarioDialogueRealtimeSession,
  type ScenarioDialogueRealtimeSession,
} from './realtimeSession';
import type { ScenarioDialogueApiError } from './scenarioDialogueApi';

/** A touch on the microphone, not a sentence. */
const SCENARIO_DIALOGUE_MIN_RECORDING_MS = 350;
const SHORTEST_RECORDING_LIMIT_MS = 1_000;

const HOLD_TO_SPEAK = '按住说话，松开发送';
const NO_PERMISSION = '需要麦克风权限才能进行情景对话。';
const NOT_RECORDED = '录音没有成功，请再说一次。';
const CONNECTION_LOST = '实时对话连接已断开，请重试。';

export type ScenarioDialogueConversationStatus = 'disconnected' | 'connecting' | 'waiting' | 'connected';
export type ScenarioDialogueStatus = 'idle' | 'starting' | 'recording' | 'sending' | 'playing';

export type ConversationState = {
  conversationStatus: ScenarioDialogueConversationStatus;
  /** Of the turn: `starting` while the microphone opens, `playing` while an answer is heard. */
  status: ScenarioDialogueStatus;
  /** The session has reached its limit, and another takes over without a word to the learner. */
  isHandingOver: boolean;
  queueAheadCount: number;
  messages: ScenarioDialogueMessage[];
  /** The answer that is heard. */
  activeMessageId: string | null;
  notice: string | null;
};

/** What a call is held with. It can't change before the learner has hung up. */
type CallOptions = {
  sessionContext: ScenarioDialogueSessionContext;
  scenarioTitle: string;
  playbackRate: number;
  maxRecordingMs: number;
};

type ConversationOptions = {
  recorder: PlatformAudioRecorder;
  player: PlatformAudioPlayer;
  /** Asked anew each time: a session may be renewed during a call. */
  readLearner: () => SignedInLearner | null;
  /** A session ended with an error that only the learner can mend. */
  onReconnectNeeded: () => void;
  onSignInExpired: () => void;
  messages: ScenarioDialogueMessage[];
  notice?: string | null;
  /** The stored conversation that goes on. */
  resumed?: { conversationId: string; messages: ScenarioDialoguePersistedMessage[] };
};

export type Conversation = ReturnType<typeof createConversation>;

/** One session of a call; while another takes over from it, none is there yet. */
type Link = { session: ScenarioDialogueRealtimeSession | null };
type Answer = { message: ScenarioDialogueMessage; result: ScenarioDialogueReply };
/** From the press on the microphone to the next one. */
type Turn = { messageId?: string; limit?: ReturnType<typeof setTimeout> };

/**
 * A conversation by voice: the calls, their turns and what was said. Whatever is waited for belongs to a link or a
 * turn, and changes nothing once another one, or none, has taken its place.
 */
export function createConversation(options: ConversationOptions) {
  const { recorder, player, readLearner, resumed } = options;
  const lifecycle = createAudioRecordingLifecycleCoordinator();
  const microphone = createTurnRecorder(recorder, lifecycle);
  const speaker = createReplyPlayer(player, lifecycle);
  const saveInTurn = createSerialQueue();

  let state: ConversationState = {
    conversationStatus: 'disconnected',
    status: 'idle',
    isHandingOver: false,
    queueAheadCount: 0,
    messages: options.messages,
    activeMessageId: null,
    notice: options.notice ?? null,
  };
  const listeners = new Set<() => void>();
  const change = (part: Partial<ConversationState>) => {
    state = { ...state, ...part };
    listeners.forEach((listener) => listener());
  };
  const changeMessage = (id: string | undefined, part: Partial<ScenarioDialogueMessage>) =>
    change({ messages: state.messages.map((each) => (each.id === id ? { ...each, ...part } : each)) });

  let call: CallOptions | null = null;
  let link: Link | null = null;
  let turn: Turn | null = null;
  /** Settles when the turn that was sent has been answered, or has failed. */
  let answered: Promise<unknown> = Promise.resolve();
  /** The turns so far, for a session that goes on from here. */
  let past: Pick<ScenarioDialoguePersistedMessage, 'sequence' | 'role' | 'text'>[] = resumed?.messages ?? [];
  let conversationId = resumed?.conversationId;

  /** Why nothing came of a press. It goes with the next one that does. */
  let hinted: string | null = null;
  const hint = (notice: string) => change({ notice: (hinted = notice) });
  const takeHintBack = () => {
    if (hinted !== null && state.notice === hinted) change({ notice: null });
  };

  // The call

  const start = (given: CallOptions) => {
    if (link) return;
    takeHintBack();
    call = given;
    link = { session: null };
    change({ conversationStatus: 'connecting', queueAheadCount: 0 });
    openSession(link, { resumeContext: resumed && projectScenarioDialogueResumeContext(past) });
  };

  const openSession = (
    opening: Link,
    from: Pick<Parameters<typeof startScenarioDialogueRealtimeSession>[1], 'resumeContext' | 'rolloverToken'>,
  ) => {
    const learner = readLearner();
    if (!call || !learner) return hangUp();
    let hasBegun = false;
    const sessionOptions = {
      idempotencyKey: createScenarioDialogueIdempotencyKey(),
      mimeType: getVoiceFileRecordingFormat().mimeType,
      audioFormat: 'encoded_file' as const,
      sessionContext: call.sessionContext,
      ...from,
    };
    try {
      opening.session = startScenarioDialogueRealtimeSession(learner.accessToken, sessionOptions, {
        onSessionStarted: () => {
          hasBegun = true;
          change({ conversationStatus: 'connected', isHandingOver: false, queueAheadCount: 0 });
          void microphone.askPermissionEarly();
        },
        onQueueWaiting: ({ aheadCount }) =>
          change({ conversationStatus: 'waiting', queueAheadCount: aheadCount }),
        onQueueAdmitted: () => change({ queueAheadCount: 0 }),
        onUserTranscript: (text) => {
          if (text.trim()) changeMessage(turn?.messageId, hearUser(text.trim()));
        },
        onConnectionClosed: (error) => {
          if (link !== opening) return;
          const decision = decideScenarioDialogueConnectionClose(error);
          if (decision.action === 'visible-error') loseConnection(error, decision.showReconnectAlert);
          else if (hasBegun) void handOver(decision.rolloverToken);
          // One session after the other would be refused, without an end.
          else loseConnection(error, true);
        },
      });
    } catch (failure) {
      loseConnection(failure);
    }
  };

  const handOver = async (rolloverToken: string) => {
    const next: Link = { session: null };
    link = next;
    change({ conversationStatus: 'connecting', isHandingOver: true, queueAheadCount: 0 });
    await answered;
    if (link !== next) return;
    openSession(next, { resumeContext: projectScenarioDialogueResumeContext(past), rolloverToken });
  };

  const loseConnection = (failure: unknown, showReconnectAlert = false) => {
    link = null;
    // What was sent fails by itself, and an answer may be heard to its end.
    if (state.status === 'starting' || state.status === 'recording') dropTurn();
    change({ conversationStatus: 'disconnected', isHandingOver: false, queueAheadCount: 0 });
    const { code, status, message } = failure as Partial<ScenarioDialogueApiError>;
    if (code === 'auth-session-expired') options.onSignInExpired();
    else if (showReconnectAlert) options.onReconnectNeeded();
    // What the server writes is its provider's, for developers.
    else if (!isToldElsewhere(failure)) hint((status === 0 && message) || CONNECTION_LOST);
  };

  const hangUp = () => {
    const ended = link;
    link = null;
    ended?.session?.cancel();
    dropTurn();
    silence();
    change({ conversationStatus: 'disconnected', isHandingOver: false, queueAheadCount: 0 });
  };

  // A turn

  const dropTurn = () => {
    const wasRecording = state.status === 'recording';
    clearTimeout(turn?.limit);
    // Nobody waits any more for what it is about.
    const sent = state.messages.find(({ id }) => id === turn?.messageId);
    if (sent) changeMessage(sent.id, settleUserMessage(sent.recognizedTranscript ? sent.russian : undefined));
    turn = null;
    change({ status: 'idle' });
    if (wasRecording) void takeRecording({ isWanted: false });
  };

  const press = async () => {
    const isFree = state.status === 'idle' || state.status === 'playing';
    if (state.conversationStatus !== 'connected' || !isFree || !call) return;
    const { maxRecordingMs } = call;
    const begun: Turn = {};
    turn = begun;
    link?.session?.cancelResponse();
    const silenced = silence();
    change({ status: 'starting' });
    try {
      await microphone.start(
        () => silenced,
        () => turn === begun,
      );
    } catch (failure) {
      if (turn !== begun) return;
      // The device refuses: the microphone is as before.
      change({ status: 'idle' });
      hint(failure instanceof MicrophonePermissionError ? NO_PERMISSION : NOT_RECORDED);
      return;
    }
    takeHintBack();
    change({ status: 'recording' });
    begun.limit = setTimeout(
      () => void finish('send'),
      Math.max(maxRecordingMs, SHORTEST_RECORDING_LIMIT_MS),
    );
  };

  const release = (intent: RecordingReleaseIntent) => {
    // Too soon: the microphone closes again by itself, and takes the next press at once.
    if (state.status === 'starting') {
      dropTurn();
      if (intent === 'send') hint(HOLD_TO_SPEAK);
    }
    if (state.status === 'recording') void finish(intent);
  };

  /** The finger and the time limit may both end a recording: whichever comes first finds it. */
  const finish = async (intent: RecordingReleaseIntent) => {
    const sent = turn;
    if (state.status !== 'recording' || !sent) return;
    clearTimeout(sent.limit);
    change({ status: intent === 'send' ? 'sending' : 'idle' });
    const recording = await takeRecording({ isWanted: intent === 'send' });
    if (intent === 'cancel' || turn !== sent) return;
    const exchange = recording.audioBase64 ? exchangeTurn(sent, recording.audioBase64) : undefined;
    answered = Promise.resolve(exchange);
    const answer = await exchange;
    if (turn !== sent) return;
    // With its text the turn is over. Whoever speaks on while the sound is on its way doesn't hear it.
    change({ status: 'idle' });
    if (recording.obstacle) hint(recording.obstacle);
    if (answer) await addSound(answer, () => turn === sent);
  };

  /** Closes the microphone and gives what was said, or why there is nothing. The file is of no use afterwards. */
  const takeRecording = async ({
    isWanted,
  }: {
    isWanted: boolean;
  }): Promise<{ audioBase64?: string; obstacle?: string }> => {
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
  };

  /** Sends a turn and adds its answer. */
  const exchangeTurn = async (sent: Turn, audioBase64: string): Promise<Answer | undefined> => {
    const session = link?.session;
    if (!session) return undefined;
    const question = createDialogueMessage('user', {
      russian: SCENARIO_DIALOGUE_PENDING_USER_LABEL,
      pending: true,
    });
    sent.messageId = question.id;
    change({ messages: [...state.messages, question] });

    let result: ScenarioDialogueReply;
    try {
      session.appendAudio(audioBase64);
      result = await session.commit(createScenarioDialogueIdempotencyKey());
    } catch {
      if (turn === sent) changeMessage(question.id, failUserMessage());
      return undefined;
    } finally {
      sent.messageId = undefined; // What is heard from now on is not about it.
    }
    if (turn !== sent) return undefined;

    const { assistantText, userTranscript } = result;
    const message = createDialogueMessage('assistant', { russian: assistantText });
    changeMessage(question.id, settleUserMessage(userTranscript));
    change({ messages: [...state.messages, message] });
    if (userTranscript && assistantText.trim()) keepTurn(userTranscript, assistantText.trim());
    return { message, result };
  };

  const keepTurn = (userText: string, assistantText: string) => {
    const sequence = past.at(-1)?.sequence ?? 0;
    past = [
      ...past,
      { sequence: sequence + 1, role: 'user', text: userText },
      { sequence: sequence + 2, role: 'assistant', text: assistantText },
    ];
    const learner = readLearner();
    if (!call || !learner) return;
    const completed: ScenarioDialogueCompletedTurn = {
      userId: learner.userId,
      scenarioId: call.sessionContext.scenarioId,
      scenarioTitleSnapshot: call.scenarioTitle,
      voiceSnapshot: call.sessionContext.voice,
      targetLanguageSnapshot: call.sessionContext.targetLanguage,
      userText,
      assistantText,
    };
    // The first one gives the conversation its id, for those after it.
    saveInTurn(async () => {
      conversationId = (await saveCompletedTurn({ ...completed, conversationId })).conversation.id;
    }).catch(() => change({ notice: '本次对话记录保存失败' }));
  };

  // The sound of answers

  /** An answer counts with or without it. */
  const addSound = async ({ message, result }: Answer, isAwaited: () => boolean) => {
    const playbackUri = await createScenarioDialoguePlaybackUri(
      result.assistantAudioBase64,
      result.assistantAudioMimeType,
    ).catch(() => undefined);
    if (!playbackUri) return;
    changeMessage(message.id, { playbackUri });
    if (isAwaited()) await play({ ...message, playbackUri });
  };

  const silence = () => {
    if (state.status === 'playing') change({ status: 'idle' });
    change({ activeMessageId: null });
    return speaker.stop();
  };

  const play = ({ id, playbackUri }: ScenarioDialogueMessage, playbackRate = call?.playbackRate ?? 1) => {
    if (!playbackUri) return;
    return speaker.play(playbackUri, playbackRate, {
      onStart: () => change({ status: 'playing', activeMessageId: id }),
      onEnd: () => change({ status: 'idle', activeMessageId: null }),
    });
  };

  return {
    read: () => state,
    subscribe: (listener: () => void) => {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    start,
    hangUp,
    press: () => void press(),
    release,
    replay: (message: ScenarioDialogueMessage, playbackRate: number) => {
      if (state.status === 'idle' || state.status === 'playing') void play(message, playbackRate);
    },
    /** For when something else is about to be heard. */
    interruptAnswer: () => {
      void silence();
    },
    /** Another scenario: what was said counts no more. The stored conversation goes on. */
    beginAnew: (messages: ScenarioDialogueMessage[]) => {
      past = [];
      dropTurn(); // Its answer may still be on its way from a call that broke off.
      silence();
      change({ messages });
    },
    dismissNotice: () => change({ notice: null }),
  };
}

type CloseDecision =
  { action: 'rollover'; rolloverToken: string } | { action: 'visible-error'; showReconnectAlert: boolean };

const TURN_LIMIT = 'aliyun-realtime-turn-limit';
const LIMITS = [TURN_LIMIT, 'aliyun-realtime-session-limit', 'aliyun-realtime-audio-idle-timeout'];

/** Whether another session can go on unnoticed, or the learner has to begin it. */
export function decideScenarioDialogueConnectionClose({
  code = '',
  rolloverToken = '',
}: Pick<ScenarioDialogueApiError, 'code' | 'rolloverToken'>): CloseDecision {
  const token = rolloverToken.trim();
  if (code === TURN_LIMIT && token) return { action: 'rollover', rolloverToken: token };
  return { action: 'visible-error', showReconnectAlert: LIMITS.includes(code) };
}

function createScenarioDialogueIdempotencyKey(): string {
  return `scenario-dialogue-${Date.now()}-${Math.random().toString(36).slice(2)}`;
}
