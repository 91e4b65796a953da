import { randomUUID } from 'node:crypto';
import type { WebSocket } from '@fastify/websocket';
import type {
  ScenarioDialogueClientFrame,
  ScenarioDialogueServerFrame,
} from '../../src/dialogue/dialogueRecords';
import type { VoiceName } from '../speech/voices';
import { speak } from '../speech/speak';
import { createPartner, type Partner } from './partner';
import { readTalkScript } from './talkScripts';

/** How the partner behaves; tests change it. */
export type DialogueRules = {
  /** How many stand before whoever comes next; they wait until `admitAll`. */
  aheadCount: number;
  /** What the next turns are understood as. After them the learner says what fits: nobody listens here. */
  heard: string[];
  /** After so many turns the session ends. */
  turnLimit: number;
  /** Whether the conversation may go on in a new session then. */
  handsOver: boolean;
  /** Keeps the partner from answering. */
  isSilent: boolean;
  /** Without it the answers are texts only. */
  hasVoice: boolean;
};

const VOICES: Record<string, VoiceName> = {
  Tina: 'woman',
  Alek: 'man',
  Rizky: 'man young',
  Roya: 'woman young',
  Dolce: 'man old',
  Katerina: 'woman old',
};
/** Those that sound different here. */
export const VOICE_IDS = Object.keys(VOICES);
const MAX_SESSIONS = 20;

export type DialogueSession = ReturnType<typeof openDialogueSession>;

/**
 * One conversation over one socket, a turn at a time. `partners` keeps those who go on in another session, by its
 * token: they know more of the talk than the application tells.
 */
export function openDialogueSession(socket: WebSocket, rules: DialogueRules, partners: Map<string, Partner>) {
  const frames: ScenarioDialogueClientFrame[] = [];
  let partner: Partner | undefined;
  let voice: VoiceName = 'woman';
  let turns = 0;
  /** Counts what was committed and cancelled: an answer that comes too late is dropped. */
  let request = 0;

  const send = (frame: ScenarioDialogueServerFrame) => {
    if (socket.readyState === socket.OPEN) socket.send(JSON.stringify(frame));
  };
  const fail = (code: string, message: string, rolloverToken?: string) => {
    send({ type: 'error', code, message, rolloverToken });
    socket.close();
  };
  const admit = () => {
    send({ type: 'queue.admitted', activeCount: 1, maxConcurrentSessions: MAX_SESSIONS });
    send({ type: 'session.started' });
  };

  const answer = async () => {
    const current = (request += 1);
    send({ type: 'audio.processing' });
    if (rules.isSilent || !partner) return;
    const userTranscript = rules.heard.shift() ?? partner.suggestAnswer();
    send({ type: 'user_transcript.done', text: userTranscript });
    const assistantText = partner.reply(userTranscript);
    send({ type: 'assistant_text.done', text: assistantText });
    const recording = rules.hasVoice ? await speak([{ text: assistantText, voice }]) : undefined;
    if (current !== request) return;
    send({
      type: 'response.done',
      provider: 'stand-in',
      model: 'stand-in',
      userTranscript,
      assistantText,
      assistantAudioBase64: recording ? Buffer.from(recording.mp3).toString('base64') : '',
      assistantAudioMimeType: 'audio/mpeg',
      durationMs: recording?.durationMs ?? 0,
    });
    turns += 1;
    if (turns < rules.turnLimit) return;
    const token = rules.handsOver ? `rollover-${randomUUID()}` : undefined;
    if (token) partners.set(token, partner);
    fail('aliyun-realtime-turn-limit', 'The turn limit of the session is reached', token);
  };

  const receive = async (frame: ScenarioDialogueClientFrame) => {
    frames.push(frame);
    switch (frame.type) {
      case 'session.start': {
        const { sessionContext, resumeContext, rolloverToken = '' } = frame;
        partner =
          partners.get(rolloverToken) ??
          createPartner(readTalkScript(sessionContext.scenarioId), resumeContext?.messages);
        partners.delete(rolloverToken);
        voice = VOICES[sessionContext.voice] ?? 'woman';
        const { aheadCount } = rules;
        if (aheadCount === 0) return send({ type: 'session.started' });
        return send({
          type: 'queue.waiting',
          aheadCount,
          activeCount: 1,
          maxConcurrentSessions: MAX_SESSIONS,
        });
      }
      case 'audio.commit':
        return answer();
      case 'response.cancel':
        request += 1;
        return;
      case 'session.cancel':
        return socket.close();
    }
  };
  socket.on('message', async (data) => {
    try {
      await receive(JSON.parse(data.toString()));
    } catch (error) {
      // Anyone in the network may send anything: that ends this conversation, not the server.
      console.error('A message of a conversation was refused:', error);
      fail('invalid-frame', '无法理解这条消息，请重新开始对话。');
    }
  });
  socket.on('close', () => (request += 1));

  return {
    /** What the application sent, oldest first. */
    frames,
    isOpen: () => socket.readyState === socket.OPEN,
    admit,
    send,
    /** Ends the session with an error frame. */
    fail,
  };
}
