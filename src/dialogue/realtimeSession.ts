import * as v from 'valibot';
import { isRecord, SYSTEM_MAINTENANCE_ERROR_CODE } from '@/contracts';
import { buildMobileApiUrl } from '@/platform/network/apiBaseUrl';
import { assertPrivacyNetworkAllowed } from '@/platform/network/privacyNetwork';
import { parseAnswer } from '@/session/answers';
import {
  getDetectedSystemMaintenance,
  publishSystemMaintenanceStatus,
  subscribeSystemMaintenance,
} from '@/session/eventChannels';
import {
  type ScenarioDialogueClientFrame,
  type ScenarioDialogueQueuePlace,
  type ScenarioDialogueRealtimeSessionOptions,
  type ScenarioDialogueReply,
  ScenarioDialogueServerFrame,
} from './dialogueRecords';
import { ScenarioDialogueApiError } from './scenarioDialogueApi';

const TURN_TIMEOUT_MS = 60_000;
/** For the server's first word. A connection into the void may never fail by itself. */
const FIRST_FRAME_TIMEOUT_MS = 30_000;

export type ScenarioDialogueRealtimeCallbacks = {
  onSessionStarted?: () => void;
  onQueueWaiting?: (place: ScenarioDialogueQueuePlace) => void;
  onQueueAdmitted?: () => void;
  /** What the learner was heard to say, before the partner has answered. */
  onUserTranscript?: (text: string) => void;
  /** The session has ended, and not by `cancel`. Told once. */
  onConnectionClosed?: (error: ScenarioDialogueApiError) => void;
  timeoutMs?: number;
};

export type ScenarioDialogueRealtimeSession = {
  /** Completes when the server has begun the session; what was said before is sent then. */
  ready: Promise<void>;
  appendAudio: (audioBase64: string) => void;
  /** Ends the turn whose audio was appended. While one waits for its answer, gives that one's. */
  commit: (idempotencyKey: string) => Promise<ScenarioDialogueReply>;
  /** Gives up the turn that waits; the session stays. */
  cancelResponse: () => void;
  cancel: () => void;
};

const KNOWN_TYPES: unknown[] = ScenarioDialogueServerFrame.options.map(({ entries }) => entries.type.literal);
/** What only a newer server knows is passed over. */
const OtherFrame = v.pipe(
  v.custom<Record<string, unknown>>(isRecord),
  v.check(({ type }) => !KNOWN_TYPES.includes(type)),
  v.transform(() => 'other' as const),
);
const AnyFrame = v.union([ScenarioDialogueServerFrame, OtherFrame]);

/**
 * Opens a conversation: one socket, any number of turns, one at a time. The token stands in the socket's address,
 * where the server wants it, so that address is never shown, logged or kept.
 */
export function startScenarioDialogueRealtimeSession(
  accessToken: string,
  options: ScenarioDialogueRealtimeSessionOptions,
  callbacks: ScenarioDialogueRealtimeCallbacks = {},
): ScenarioDialogueRealtimeSession {
  let socket: WebSocket | undefined;
  let isStarted = false;
  let ending: ScenarioDialogueApiError | undefined;
  let waitingFrames: string[] = [];
  let turn: (Deferred<ScenarioDialogueReply> & { transcript?: string; timer: Timer }) | undefined;
  const ready = createDeferred<void>();
  let leaveMaintenanceChannel = () => {};
  let silence: Timer | undefined;

  const send = (frame: ScenarioDialogueClientFrame) => {
    const text = JSON.stringify(frame);
    if (isStarted && socket?.readyState === WebSocket.OPEN) socket.send(text);
    else waitingFrames.push(text);
  };

  const takeTurn = () => {
    const taken = turn;
    turn = undefined;
    clearTimeout(taken?.timer);
    return taken;
  };

  const end = (error: ScenarioDialogueApiError, { isTold = true } = {}) => {
    if (ending) return;
    ending = error;
    leaveMaintenanceChannel();
    clearTimeout(silence);
    try {
      socket?.close();
    } catch {
      // It is gone already.
    }
    ready.reject(error);
    takeTurn()?.reject(error);
    if (isTold) callbacks.onConnectionClosed?.(error);
  };

  const handleFrame = (frame: ScenarioDialogueServerFrame) => {
    switch (frame.type) {
      case 'session.started': {
        isStarted = true;
        callbacks.onSessionStarted?.();
        const frames = waitingFrames;
        waitingFrames = [];
        for (const text of frames) socket?.send(text);
        return ready.resolve();
      }
      case 'queue.waiting':
        return callbacks.onQueueWaiting?.(frame);
      case 'queue.admitted':
        return callbacks.onQueueAdmitted?.();
      case 'user_transcript.done':
        if (turn) turn.transcript = frame.text;
        return callbacks.onUserTranscript?.(frame.text);
      case 'response.done': {
        const done = takeTurn();
        const userTranscript = frame.userTranscript?.trim() || done?.transcript?.trim() || undefined;
        return done?.resolve({ ...frame, userTranscript });
      }
      case 'error':
        if (frame.code !== SYSTEM_MAINTENANCE_ERROR_CODE) return end(createServerError(frame));
        // The session hears of it through its own subscription, and ends by that.
        return publishSystemMaintenanceStatus({
          active: true,
          message: frame.message ?? null,
          updatedAt: new Date().toISOString(),
        });
    }
  };

  const open = () => {
    assertPrivacyNetworkAllowed();
    const address = buildMobileApiUrl('/speech/scenario-dialogue/realtime', { accessToken });
    try {
      socket = new WebSocket(address.replace(/^http/i, 'ws'));
    } catch {
      // The failure itself would quote the address.
      throw createFailure('websocket-error');
    }
    socket.onopen = () => socket?.send(JSON.stringify({ type: 'session.start', ...options }));
    socket.onmessage = ({ data }) => {
      if (ending) return;
      clearTimeout(silence);
      const frame = parseAnswer(String(data), AnyFrame);
      if (!frame) end(createFailure('invalid-message'));
      else if (frame !== 'other') handleFrame(frame);
    };
    socket.onerror = () => end(createFailure('websocket-error'));
    socket.onclose = () => end(createFailure('websocket-closed'));
    silence = setTimeout(() => end(createFailure('websocket-timeout')), FIRST_FRAME_TIMEOUT_MS);
    leaveMaintenanceChannel = subscribeSystemMaintenance(({ active, message }) => {
      if (active) end(createMaintenanceError(message));
    });
  };

  const maintenance = getDetectedSystemMaintenance();
  if (maintenance?.active) {
    const error = createMaintenanceError(maintenance.message);
    end(error, { isTold: false });
    // The caller must have its session before it hears of the end.
    setTimeout(() => callbacks.onConnectionClosed?.(error));
  } else open();

  return {
    ready: ready.promise,
    appendAudio: (audioBase64) => send({ type: 'audio.append', audioBase64 }),
    commit: (idempotencyKey) => {
      if (ending) return Promise.reject(ending);
      if (!turn) {
        // The time runs from here, also while the session still waits for its place.
        const { timeoutMs = TURN_TIMEOUT_MS } = callbacks;
        const timer = setTimeout(() => end(createFailure('websocket-timeout')), timeoutMs);
        turn = { ...createDeferred(), timer };
        send({ type: 'audio.commit', idempotencyKey });
      }
      return turn.promise;
    },
    cancelResponse: () => {
      const given = takeTurn();
      if (!given) return;
      send({ type: 'response.cancel' });
      given.reject(createFailure('websocket-interrupted'));
    },
    cancel: () => {
      if (ending) return;
      send({ type: 'session.cancel' });
      end(createFailure('websocket-cancelled'), { isTold: false });
    },
  };
}

const FAILURES = {
  'websocket-error': '实时对话连接失败，请稍后重试。',
  'websocket-closed': '实时对话连接已断开，请重试。',
  'websocket-timeout': '实时对话响应超时，请重试。',
  'websocket-interrupted': '实时对话已打断。',
  'websocket-cancelled': '实时对话已取消。',
  'invalid-message': '实时对话返回格式无效。',
} as const;

function createFailure(code: keyof typeof FAILURES): ScenarioDialogueApiError {
  return new ScenarioDialogueApiError(FAILURES[code], { status: 0, code });
}

type ErrorFrame = Extract<ScenarioDialogueServerFrame, { type: 'error' }>;

function createServerError({ message, code, rolloverToken }: ErrorFrame): ScenarioDialogueApiError {
  return new ScenarioDialogueApiError(message ?? '', {
    status: 400,
    code,
    rolloverToken,
  });
}

function createMaintenanceError(message: string | null): ScenarioDialogueApiError {
  return new ScenarioDialogueApiError(message || '系统维护中，请稍后再试。', {
    status: 503,
    code: SYSTEM_MAINTENANCE_ERROR_CODE,
  });
}

type Timer = ReturnType<typeof setTimeout>;
type Deferred<Result> = {
  promise: Promise<Result>;
  resolve: (result: Result) => void;
  reject: (failure: Error) => void;
};

/** A failure that nobody waits for is none. */
function createDeferred<Result>(): Deferred<Result> {
  const deferred = {} as Deferred<Result>;
  deferred.promise = new Promise((resolve, reject) => Object.assign(deferred, { resolve, reject }));
  deferred.promise.catch(() => {});
  return deferred;
}
