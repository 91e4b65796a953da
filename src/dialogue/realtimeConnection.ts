import * as v from 'valibot';
import { isRecord } from '@/contracts';
import { buildMobileApiUrl } from '@/platform/network/apiBaseUrl';
import { assertPrivacyNetworkAllowed } from '@/platform/network/privacyNetwork';
import { parseAnswer } from '@/session/answers';
import { type ScenarioDialogueRealtimeSessionOptions, ScenarioDialogueServerFrame } from './dialogueRecords';
import { ScenarioDialogueApiError } from './scenarioDialogueApi';

/** For the server's first word. A connection into the void may never fail by itself. */
const FIRST_FRAME_TIMEOUT_MS = 30_000;

const KNOWN_TYPES: unknown[] = ScenarioDialogueServerFrame.options.map(({ entries }) => entries.type.literal);
/** What only a newer server knows is passed over. */
const OtherFrame = v.pipe(
  v.custom<Record<string, unknown>>(isRecord),
  v.check(({ type }) => !KNOWN_TYPES.includes(type)),
  v.transform(() => 'other' as const),
);
const AnyFrame = v.union([ScenarioDialogueServerFrame, OtherFrame]);

type ConnectionListener = {
  onFrame: (frame: ScenarioDialogueServerFrame) => void;
  /** Also when the connection was closed from here. */
  onFailure: (error: ScenarioDialogueApiError) => void;
};

/**
 * The socket of a conversation. The token stands in its address, where the server wants it, so that address is never
 * shown, logged or kept.
 */
export function openRealtimeConnection(
  accessToken: string,
  options: ScenarioDialogueRealtimeSessionOptions,
  { onFrame, onFailure }: ConnectionListener,
) {
  assertPrivacyNetworkAllowed();
  const socket = createSocket(accessToken);
  const fail = (code: FailureCode) => onFailure(createRealtimeFailure(code));
  const silence = setTimeout(() => fail('websocket-timeout'), FIRST_FRAME_TIMEOUT_MS);

  socket.onopen = () => socket.send(JSON.stringify({ type: 'session.start', ...options }));
  socket.onmessage = ({ data }) => {
    clearTimeout(silence);
    const frame = parseAnswer(String(data), AnyFrame);
    if (!frame) fail('invalid-message');
    else if (frame !== 'other') onFrame(frame);
  };
  socket.onerror = () => fail('websocket-error');
  socket.onclose = () => fail('websocket-closed');

  return {
    isOpen: () => socket.readyState === WebSocket.OPEN,
    send: (text: string) => socket.send(text),
    close: () => {
      clearTimeout(silence);
      try {
        socket.close();
      } catch {
        // It is gone already.
      }
    },
  };
}

function createSocket(accessToken: string): WebSocket {
  const address = buildMobileApiUrl('/speech/scenario-dialogue/realtime', { accessToken });
  try {
    return new WebSocket(address.replace(/^http/i, 'ws'));
  } catch {
    // The failure itself would quote the address.
    throw createRealtimeFailure('websocket-error');
  }
}

const FAILURES = {
  'websocket-error': '实时对话连接失败，请稍后重试。',
  'websocket-closed': '实时对话连接已断开，请重试。',
  'websocket-timeout': '实时对话响应超时，请重试。',
  'websocket-interrupted': '实时对话已打断。',
  'websocket-cancelled': '实时对话已取消。',
  'invalid-message': '实时对话返回格式无效。',
} as const;

type FailureCode = keyof typeof FAILURES;

export function createRealtimeFailure(code: FailureCode): ScenarioDialogueApiError {
  return new ScenarioDialogueApiError(FAILURES[code], { status: 0, code });
}
