import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { publishSystemMaintenanceStatus } from '@/session/eventChannels';
import { startScenarioDialogueRealtimeSession } from './realtimeSession';

class FakeSocket {
  static readonly OPEN = 1;
  static last: FakeSocket;
  readyState = FakeSocket.OPEN;
  sent: string[] = [];
  onopen?: () => void;
  onmessage?: (event: { data: string }) => void;
  onclose?: () => void;

  constructor(readonly url: string) {
    FakeSocket.last = this;
  }
  send(text: string) {
    this.sent.push(JSON.parse(text).type);
  }
  close() {
    this.readyState = 3;
    this.onclose?.();
  }
  receive(frame: unknown) {
    this.onmessage?.({ data: typeof frame === 'string' ? frame : JSON.stringify(frame) });
  }
}

const ANSWER = { type: 'response.done', assistantText: 'Привет!' };

function startSession() {
  const onConnectionClosed = jest.fn();
  const session = startScenarioDialogueRealtimeSession(
    'secret token',
    {
      idempotencyKey: 'key',
      mimeType: 'audio/webm',
      audioFormat: 'encoded_file',
      sessionContext: { scenarioId: 'coffee', voice: 'Tina', targetLanguage: 'ru' },
    },
    { onConnectionClosed },
  );
  FakeSocket.last.onopen?.();
  return { session, socket: FakeSocket.last, onConnectionClosed };
}

beforeEach(() => {
  jest.useFakeTimers();
  unlockPrivacyNetworkForSession();
  global.WebSocket = FakeSocket as unknown as typeof WebSocket;
});

test('what is said in the queue is sent once the session begins, and one turn at a time', async () => {
  const { session, socket } = startSession();
  session.appendAudio('AAAA');
  const answer = session.commit('1');
  expect(session.commit('2')).toBe(answer);
  expect(socket.sent).toEqual(['session.start']);
  socket.receive({ type: 'session.started' });
  await session.ready;
  expect(socket.sent).toEqual(['session.start', 'audio.append', 'audio.commit']);

  socket.receive({ type: 'user_transcript.done', text: ' Здравствуйте! ' });
  socket.receive({ ...ANSWER, userTranscript: ' ' });
  expect(await answer).toMatchObject({ assistantText: 'Привет!', userTranscript: 'Здравствуйте!' });
});

test('an answer that was given up does not answer the next turn', async () => {
  const { session, socket, onConnectionClosed } = startSession();
  socket.receive({ type: 'session.started' });
  const first = session.commit('1');
  session.cancelResponse();
  await expect(first).rejects.toMatchObject({ code: 'websocket-interrupted' });
  socket.receive(ANSWER);
  const second = session.commit('2');
  socket.receive({ ...ANSWER, assistantText: 'Пока!' });
  expect((await second).assistantText).toBe('Пока!');
  expect(onConnectionClosed).not.toHaveBeenCalled();
});

test('a connection into the void ends by itself, a place in the queue is kept', () => {
  const forgotten = startSession();
  const waiting = startSession();
  waiting.socket.receive({ type: 'queue.waiting', aheadCount: 3 });
  jest.advanceTimersByTime(600_000);
  expect(forgotten.onConnectionClosed).toHaveBeenCalledTimes(1);
  expect(waiting.onConnectionClosed).not.toHaveBeenCalled();
});

test.each([
  { end: 'silence', act: () => jest.advanceTimersByTime(60_000), code: 'websocket-timeout', status: 0 },
  { end: 'the network', act: () => FakeSocket.last.close(), code: 'websocket-closed', status: 0 },
  { end: 'nonsense', act: () => FakeSocket.last.receive('<html>'), code: 'invalid-message', status: 0 },
  {
    end: 'an answer without text',
    act: () => FakeSocket.last.receive({ type: 'response.done' }),
    code: 'invalid-message',
    status: 0,
  },
  {
    end: 'the server',
    act: () => FakeSocket.last.receive({ type: 'error', code: 'limit', rolloverToken: 'next' }),
    code: 'limit',
    status: 400,
  },
  {
    end: 'an error with odd particulars',
    act: () => FakeSocket.last.receive({ type: 'error', code: 'limit', message: {}, rolloverToken: null }),
    code: 'limit',
    status: 400,
  },
  {
    end: 'maintenance',
    act: () => FakeSocket.last.receive({ type: 'error', code: 'system_maintenance' }),
    code: 'system_maintenance',
    status: 503,
  },
])('$end ends the session and its turn, once', async ({ act, code, status }) => {
  const { session, socket, onConnectionClosed } = startSession();
  socket.receive({ type: 'session.started' });
  const answer = session.commit('1');
  act();
  await expect(answer).rejects.toMatchObject({ code, status });
  await expect(session.commit('2')).rejects.toMatchObject({ code });
  socket.close();
  socket.receive({ type: 'session.started' });
  expect(onConnectionClosed).toHaveBeenCalledTimes(1);
  expect(JSON.stringify(onConnectionClosed.mock.calls)).not.toContain('secret');
  const { message, rolloverToken = '' } = onConnectionClosed.mock.calls[0][0];
  expect([typeof message, typeof rolloverToken]).toEqual(['string', 'string']);
  publishSystemMaintenanceStatus({ active: false, message: null, updatedAt: null });
});
