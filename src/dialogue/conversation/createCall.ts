import { getVoiceFileRecordingFormat } from '@/audio/voiceRecordingFile';
import type { SignedInLearner } from '@/session/asker';
import { isToldElsewhere } from '@/session/requestErrors';
import type { ScenarioDialogueSessionContext } from '../dialogueRecords';
import {
  startScenarioDialogueRealtimeSession,
  type ScenarioDialogueRealtimeSession,
} from '../realtimeSession';
import type { ScenarioDialogueApiError } from '../scenarioDialogueApi';
import type { ConversationStore } from './conversationState';
import type { ConversationMemory } from './createConversationMemory';

const CONNECTION_LOST = '实时对话连接已断开，请重试。';

/** What a call is held with. It can't change before the learner has hung up. */
export type CallOptions = {
  sessionContext: ScenarioDialogueSessionContext;
  scenarioTitle: string;
  playbackRate: number;
  maxRecordingMs: number;
};

type CallEvents = {
  onSessionStarted: () => void;
  onUserTranscript: (text: string) => void;
  /** Before another session takes over: settles when what was sent has been answered, or has failed. */
  awaitAnswer: () => Promise<unknown>;
  onConnectionLost: () => void;
  /** A session ended with an error that only the learner can mend. */
  onReconnectNeeded: () => void;
  onSignInExpired: () => void;
};

/** One session of a call; while another takes over from it, none is there yet. */
type Link = { session: ScenarioDialogueRealtimeSession | null };
type SessionStart = Pick<
  Parameters<typeof startScenarioDialogueRealtimeSession>[1],
  'resumeContext' | 'rolloverToken'
>;

export type Call = ReturnType<typeof createCall>;

/** The line to the partner: sessions that take over from each other until the learner hangs up. */
export function createCall(
  store: ConversationStore,
  memory: ConversationMemory,
  readLearner: () => SignedInLearner | null,
  events: CallEvents,
) {
  const { change } = store;
  let options: CallOptions | null = null;
  let link: Link | null = null;

  const openSession = (opening: Link, from: SessionStart) => {
    const learner = readLearner();
    if (!options || !learner) return hangUp();
    let hasBegun = false;
    const sessionOptions = {
      idempotencyKey: createScenarioDialogueIdempotencyKey(),
      mimeType: getVoiceFileRecordingFormat().mimeType,
      audioFormat: 'encoded_file' as const,
      sessionContext: options.sessionContext,
      ...from,
    };
    try {
      opening.session = startScenarioDialogueRealtimeSession(learner.accessToken, sessionOptions, {
        onSessionStarted: () => {
          hasBegun = true;
          change({ conversationStatus: 'connected', isHandingOver: false, queueAheadCount: 0 });
          events.onSessionStarted();
        },
        onQueueWaiting: ({ aheadCount }) =>
          change({ conversationStatus: 'waiting', queueAheadCount: aheadCount }),
        onQueueAdmitted: () => change({ queueAheadCount: 0 }),
        onUserTranscript: events.onUserTranscript,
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
    await events.awaitAnswer();
    if (link === next) openSession(next, { resumeContext: memory.readContext(), rolloverToken });
  };

  const loseConnection = (failure: unknown, showReconnectAlert = false) => {
    link = null;
    events.onConnectionLost();
    change({ conversationStatus: 'disconnected', isHandingOver: false, queueAheadCount: 0 });
    const { code, status, message } = failure as Partial<ScenarioDialogueApiError>;
    if (code === 'auth-session-expired') events.onSignInExpired();
    else if (showReconnectAlert) events.onReconnectNeeded();
    // What the server writes is its provider's, for developers.
    else if (!isToldElsewhere(failure)) store.hint((status === 0 && message) || CONNECTION_LOST);
  };

  const hangUp = () => {
    const { conversationStatus, isHandingOver } = store.read();
    const ended = link;
    link = null;
    ended?.session?.cancel();
    // What broke off goes on with the next call. What the learner has ended begins anew.
    if (!memory.isResumed && (conversationStatus === 'connected' || isHandingOver)) memory.forget();
    change({ conversationStatus: 'disconnected', isHandingOver: false, queueAheadCount: 0 });
  };

  return {
    /** Of the present call, or of the last one: its answers may still be heard. */
    readOptions: () => options,
    readSession: () => link?.session,
    start: (given: CallOptions) => {
      if (link) return;
      store.takeHintBack();
      options = given;
      link = { session: null };
      change({ conversationStatus: 'connecting', queueAheadCount: 0 });
      openSession(link, { resumeContext: memory.readContext() });
    },
    hangUp,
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

export function createScenarioDialogueIdempotencyKey(): string {
  return `scenario-dialogue-${Date.now()}-${Math.random().toString(36).slice(2)}`;
}
