import { randomUUID } from 'node:crypto';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import {
  AZURE_SPEECH_RUSSIAN_VOICE_OPTIONS,
  isSupportedRussianDubbingText,
  type AzureSpeechRussianVoice,
} from '../../src/contracts';
import type {
  AiDubbingAudioUrl,
  AiDubbingConfig,
  AiDubbingJob,
  AiDubbingJobRequest,
  AiDubbingProject,
  CreatedAiDubbingJob,
} from '../../src/dubbing/aiDubbingRecords';
import { ApiError } from '../apiError';
import { createJobs } from '../jobs';
import type { Learner } from '../learners';
import { sendPart } from '../sendPart';
import type { Recording, SpeechPiece } from '../speech/recordSpeech';
import { speak } from '../speech/speak';
import type { VoiceName } from '../speech/voices';
import type { World } from '../world';

declare module '../world' {
  interface World {
    dubbing: ReturnType<typeof createDubbing>;
  }
}

const STORAGE_PATH = '/ai-dubbing/storage/';
const DAY_MS = 24 * 60 * 60 * 1000;
const MAX_PAUSE_MS = 5_000;

/** How each of them sounds here. */
const VOICES: Record<AzureSpeechRussianVoice, VoiceName> = {
  'ru-RU-SvetlanaNeural': 'woman',
  'ru-RU-DmitryNeural': 'man',
  'ru-RU-DariyaNeural': 'woman young',
};

type Project = AiDubbingProject & { learnerId: string; createdAt: string; recording: Promise<Recording> };

export function createDubbing() {
  return {
    enabled: true,
    perRequestCharacterLimit: 500,
    dailyGenerationLimit: 20,
    /** Finished audio can be fetched for so long. */
    audioLifetimeMs: DAY_MS,
    /** How jobs end, if not well. */
    failure: undefined as Pick<AiDubbingJob, 'errorCode' | 'errorMessage'> | undefined,
    jobs: createJobs<Recording>(2),
    /** By job. */
    projects: new Map<string, Project>(),
    countToday(learner: Learner): number {
      const today = new Date().toDateString();
      return [...this.projects.values()].filter(
        ({ learnerId, createdAt }) =>
          learnerId === learner.id && new Date(createdAt).toDateString() === today,
      ).length;
    },
  };
}

/** Reads texts and dialogues aloud, into files that learners keep. */
export function registerDubbing(api: FastifyInstance, { dubbing, learners, writes }: World): void {
  const { jobs, projects } = dubbing;

  api.get('/ai-dubbing/config', async (request): Promise<AiDubbingConfig> => {
    const learner = learners.require(request);
    const { enabled, perRequestCharacterLimit, dailyGenerationLimit } = dubbing;
    return {
      enabled,
      defaultVoice: AZURE_SPEECH_RUSSIAN_VOICE_OPTIONS[0].voice,
      allowedVoices: [...AZURE_SPEECH_RUSSIAN_VOICE_OPTIONS],
      quota: {
        perRequestCharacterLimit,
        dailyGenerationLimit,
        usedGenerationCount: dubbing.countToday(learner),
      },
    };
  });

  api.post<{ Body: AiDubbingJobRequest & { idempotencyKey: string } }>(
    '/ai-dubbing/jobs',
    async (request): Promise<CreatedAiDubbingJob> => {
      const learner = learners.require(request);
      const { mode, title, idempotencyKey } = request.body;
      const jobId = writes.answerOnce(learner, idempotencyKey, () => {
        checkRequest(learner, request.body);
        const recording = speak(arrangePieces(request.body));
        const id = jobs.start(learner, recording);
        const createdAt = new Date().toISOString();
        projects.set(id, { id: randomUUID(), title, mode, learnerId: learner.id, createdAt, recording });
        return id;
      });
      const { id, title: savedTitle } = projects.get(jobId)!;
      return {
        job: await describeJob(learner, jobId, true),
        project: { id, title: savedTitle, mode },
      };
    },
  );

  api.get<{ Params: { id: string } }>('/ai-dubbing/jobs/:id', async (request) => ({
    job: await describeJob(learners.require(request), request.params.id),
  }));

  api.get<{ Params: { id: string } }>(
    '/ai-dubbing/projects/:id/audio-url',
    async (request): Promise<AiDubbingAudioUrl> => {
      const learner = learners.require(request);
      const project = findProject(request.params.id);
      if (project?.learnerId !== learner.id) {
        throw new ApiError(404, '没有找到这段配音。', 'ai-dubbing-project-not-found');
      }
      // Never 403: the application would take the session for ended.
      if (isExpired(project)) throw new ApiError(410, '音频已过期，请重新生成。', 'ai-dubbing-audio-expired');
      const { mp3, durationMs } = await project.recording;
      return { url: getStorageUrl(request, project.id), byteSize: mp3.length, durationMs };
    },
  );

  // Object storage wants no token: who knows the address may listen.
  api.get<{ Params: { id: string } }>(`${STORAGE_PATH}:id.mp3`, async (request, reply) => {
    const project = findProject(request.params.id);
    if (!project || isExpired(project)) throw new ApiError(404, 'NoSuchKey');
    const { mp3 } = await project.recording;
    return sendPart(request, reply.type('audio/mpeg'), Buffer.from(mp3));
  });

  const findProject = (id: string) => [...projects.values()].find((project) => project.id === id);
  const isExpired = ({ createdAt }: Project) => Date.now() - Date.parse(createdAt) >= dubbing.audioLifetimeMs;

  function checkRequest(learner: Learner, request: AiDubbingJobRequest) {
    const text = readText(request);
    if (!dubbing.enabled) throw new ApiError(409, '文字转音频暂未开放。', 'ai-dubbing-disabled');
    if (!isSupportedRussianDubbingText(text)) {
      throw new ApiError(400, '请输入俄语文本，且不要包含中文。', 'ai-dubbing-text-unsupported');
    }
    if ([...text.replace(/\s/g, '')].length > dubbing.perRequestCharacterLimit) {
      throw new ApiError(400, '文本超过单次字数限制。', 'ai-dubbing-text-too-long');
    }
    if (dubbing.countToday(learner) >= dubbing.dailyGenerationLimit) {
      throw new ApiError(429, 'AI 配音次数今日已用完，请明天再来。', 'ai-dubbing-quota-exhausted');
    }
  }

  async function describeJob(learner: Learner, id: string, isFirstAnswer = false): Promise<AiDubbingJob> {
    const isDone = (await jobs.read(learner, id, { isFirstAnswer })) !== undefined;
    const { createdAt } = projects.get(id)!;
    if (!isDone) return { id, status: isFirstAnswer ? 'queued' : 'processing', createdAt };
    return { id, status: dubbing.failure ? 'failed' : 'completed', createdAt, ...dubbing.failure };
  }
}

function readText({ text = '', dialogueLines }: AiDubbingJobRequest): string {
  return dialogueLines ? dialogueLines.map((line) => line.text).join('\n') : text;
}

/** A text pauses after each of its lines, a dialogue after each turn. */
function arrangePieces({ text = '', dialogueLines, settings }: AiDubbingJobRequest): SpeechPiece[] {
  const { rate } = settings;
  const lines = dialogueLines ?? text.split('\n').map((line) => ({ ...settings, text: line }));
  // An endless pause would take all memory.
  const isOffered =
    rate >= 0.5 && rate <= 2 && lines.every(({ pauseMs }) => pauseMs >= 0 && pauseMs <= MAX_PAUSE_MS);
  if (!isOffered) throw new ApiError(400, '没有这种语速或停顿。', 'ai-dubbing-settings-unsupported');
  return lines
    .filter((line) => line.text.trim())
    .flatMap((line) => [
      { text: line.text, voice: readVoice(line.voice), rate },
      { silenceMs: line.pauseMs },
    ]);
}

function readVoice(voice: string): VoiceName {
  if (!Object.hasOwn(VOICES, voice))
    throw new ApiError(400, '没有这个音色。', 'ai-dubbing-voice-unsupported');
  return VOICES[voice as AzureSpeechRussianVoice];
}

function getStorageUrl(request: FastifyRequest, id: string): string {
  return `${request.protocol}://${request.host}${request.server.prefix}${STORAGE_PATH}${id}.mp3`;
}
