import websocket from '@fastify/websocket';
import type { FastifyInstance } from 'fastify';
import {
  DEFAULT_SCENARIO_DIALOGUE_LANGUAGE,
  DEFAULT_SCENARIO_DIALOGUE_MODES,
  DEFAULT_SCENARIO_DIALOGUE_VOICE,
  FREE_SCENARIO_DIALOGUE_MODE_ID,
  SCENARIO_DIALOGUE_LANGUAGE_OPTIONS,
  SCENARIO_DIALOGUE_VOICE_OPTIONS,
} from '../../src/contracts';
import type {
  ScenarioDialogueConfig,
  ScenarioDialogueGrammarEvaluationRequest,
} from '../../src/dialogue/dialogueRecords';
import { ApiError } from '../apiError';
import type { World } from '../world';
import { createSentenceJudge, type SentenceJudge } from './evaluateSentence';
import { openDialogueSession, VOICE_IDS, type DialogueRules, type DialogueSession } from './realtimeSession';
import { checkTalkScripts, readTalkScript } from './talkScripts';

declare module '../world' {
  interface World {
    dialogue: ReturnType<typeof createDialogue>;
  }
}

/** Much more than the longest recording has. */
const MAX_FRAME_BYTES = 16 * 1024 * 1024;

export function createDialogue() {
  checkTalkScripts();
  const config: ScenarioDialogueConfig = {
    voices: SCENARIO_DIALOGUE_VOICE_OPTIONS.filter(({ voice }) => VOICE_IDS.includes(voice)),
    languages: SCENARIO_DIALOGUE_LANGUAGE_OPTIONS,
    scenarios: DEFAULT_SCENARIO_DIALOGUE_MODES,
    limits: { maxRecordingMs: 30_000 },
    defaults: {
      voice: DEFAULT_SCENARIO_DIALOGUE_VOICE,
      targetLanguage: DEFAULT_SCENARIO_DIALOGUE_LANGUAGE,
      scenarioId: DEFAULT_SCENARIO_DIALOGUE_MODES[0]!.id,
    },
  };
  const rules: DialogueRules = {
    aheadCount: 0,
    heard: [],
    turnLimit: 10,
    handsOver: true,
    isSilent: false,
    hasVoice: true,
  };
  const sessions: DialogueSession[] = [];
  return {
    config,
    rules,
    /** Every socket since the start, oldest first. */
    sessions,
    admitAll: () => sessions.filter((session) => session.isOpen()).forEach((session) => session.admit()),
  };
}

export async function registerDialogue(api: FastifyInstance, { dialogue, learners }: World): Promise<void> {
  let judge: SentenceJudge | undefined;
  const partners: Parameters<typeof openDialogueSession>[2] = new Map();
  await api.register(websocket, { options: { maxPayload: MAX_FRAME_BYTES } });

  api.get('/speech/scenario-dialogue/config', async () => dialogue.config);

  api.get<{ Querystring: { accessToken?: string } }>(
    '/speech/scenario-dialogue/realtime',
    { websocket: true },
    (socket, request) => {
      const session = openDialogueSession(socket, dialogue.rules, partners);
      dialogue.sessions.push(session);
      if (!learners.findByToken(request.query.accessToken ?? '')) {
        session.fail('auth-session-expired', '登录已失效，请重新登录。');
      }
    },
  );

  api.post<{ Body: ScenarioDialogueGrammarEvaluationRequest }>(
    '/speech/scenario-dialogue/grammar-evaluations',
    async (request) => {
      learners.require(request);
      const { id } = request.body.context.scenario;
      const isOffered = dialogue.config.scenarios.some((scenario) => scenario.id === id);
      if (!isOffered && id !== FREE_SCENARIO_DIALOGUE_MODE_ID) {
        throw new ApiError(404, '没有找到这个情景。', 'scenario-not-found');
      }
      judge ??= createSentenceJudge();
      return judge(readTalkScript(id), request.body);
    },
  );
}
