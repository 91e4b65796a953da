import { SYSTEM_MAINTENANCE_ERROR_CODE } from '@/contracts';
import {
  getDetectedSystemMaintenance,
  publishSystemMaintenanceStatus,
  subscribeSystemMaintenance,
} from '@/session/eventChannels';
import type {
  ScenarioDialogueClientFrame,
  ScenarioDialogueQueuePlace,
  ScenarioDialogueRealtimeSessionOptions,
  ScenarioDialogueReply,
  ScenarioDialogueServerFrame,
} from './dialogueRecords';
import { createRealtimeFailure, openRealtimeConnection } from './realtimeConnection';
import { ScenarioDialogueApiError } from './scenarioDialogueApi';

const TURN_TIMEOUT_MS = 60_000;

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

/** Opens a conversation: one connection, any number of turns, one at a time. */
export function startScenarioDialogueRealtimeSession(
  accessToken: string,
  options: ScenarioDialogueRealtimeSessionOptions,
  callbacks: ScenarioDialogueRealtimeCallbacks = {},
): ScenarioDialogueRealtimeSession {
  let connection: ReturnType<typeof openRealtimeConnection> | undefined;
  let isStarted = false;
  let ending: ScenarioDialogueApiError | undefined;
  let waitingFrames: string[] = [];
  let turn: (Deferred<ScenarioDialogueReply> & { transcript?: string; timer: Timer }) | undefined;
  const ready = createDeferred<void>();
  let leaveMaintenanceChannel = () => {};

  const send = (frame: ScenarioDialogueClientFrame) => {
    const text = JSON.stringify(frame);
    if (isStarted && connection?.isOpen()) connection.send(text);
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
    connection?.close();
    ready.reject(error);
    takeTurn()?.reject(error);
    if (isTold) callbacks.onConnectionClosed?.(error);
  };

  const handleFrame = (frame: ScenarioDialogueServerFrame) => {
    if (ending) return;
    switch (frame.type) {
      case 'session.started': {
        isStarted = true;
        callbacks.onSessionStarted?.();
        const frames = waitingFrames;
        waitingFrames = [];
        for (const text of frames) connection?.send(text);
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

  const maintenance = getDetectedSystemMaintenance();
  if (maintenance?.active) {
    const error = createMaintenanceError(maintenance.message);
    end(error, { isTold: false });
    // The caller must have its session before it hears of the end.
    setTimeout(() => callbacks.onConnectionClosed?.(error));
  } else {
    connection = openRealtimeConnection(accessToken, options, { onFrame: handleFrame, onFailure: end });
    leaveMaintenanceChannel = subscribeSystemMaintenance(({ active, message }) => {
      if (active) end(createMaintenanceError(message));
    });
  }

  return {
    ready: ready.promise,
    appendAudio: (audioBase64) => send({ type: 'audio.append', audioBase64 }),
    commit: (idempotencyKey) => {
      if (ending) return Promise.reject(ending);
      if (!turn) {
        // The time runs from here, also while the session still waits for its place.
        const { timeoutMs = TURN_TIMEOUT_MS } = callbacks;
        const timer = setTimeout(() => end(createRealtimeFailure('websocket-timeout')), timeoutMs);
        turn = { ...createDeferred(), timer };
        send({ type: 'audio.commit', idempotencyKey });
      }
      return turn.promise;
    },
    cancelResponse: () => {
      const given = takeTurn();
      if (!given) return;
      send({ type: 'response.cancel' });
      given.reject(createRealtimeFailure('websocket-interrupted'));
    },
    cancel: () => {
      if (ending) return;
      send({ type: 'session.cancel' });
      end(createRealtimeFailure('websocket-cancelled'), { isTold: false });
    },
  };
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
