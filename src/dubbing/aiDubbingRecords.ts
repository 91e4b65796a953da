import * as v from 'valibot';
import { listOf, maybe, recordOrEmpty, textOrEmpty } from '@/session/answers';

export type DubbingMode = v.InferOutput<typeof DubbingMode>;
export const DubbingMode = v.picklist(['single', 'dialogue']);

export type AiDubbingVoice = v.InferOutput<typeof AiDubbingVoice>;
export const AiDubbingVoice = v.object({ voice: v.string(), displayName: textOrEmpty, gender: textOrEmpty });

export type AiDubbingConfig = v.InferOutput<typeof AiDubbingConfig>;
export const AiDubbingConfig = v.object({
  enabled: v.boolean(),
  defaultVoice: maybe(v.string()),
  allowedVoices: listOf(AiDubbingVoice),
  quota: recordOrEmpty(
    v.object({
      /** 0 for no limit. */
      perRequestCharacterLimit: maybe(v.number()),
      dailyGenerationLimit: maybe(v.number()),
      usedGenerationCount: maybe(v.number()),
    }),
  ),
});

export type AiDubbingJob = v.InferOutput<typeof AiDubbingJob>;
export const AiDubbingJob = v.object({
  id: v.string(),
  /** "queued", "processing", "completed" or "failed". */
  status: v.string(),
  errorCode: maybe(v.string()),
  errorMessage: maybe(v.string()),
  /** The history goes by it. A job without one was made just now. */
  createdAt: v.fallback(
    v.pipe(
      v.string(),
      v.check((time) => !Number.isNaN(Date.parse(time))),
    ),
    () => new Date().toISOString(),
  ),
});

export type AiDubbingProject = v.InferOutput<typeof AiDubbingProject>;
export const AiDubbingProject = v.object({ id: v.string(), title: maybe(v.string()), mode: DubbingMode });

export type CreatedAiDubbingJob = { job: AiDubbingJob; project: AiDubbingProject };

/** Where a project's audio can be had for a while, without a token. */
export type AiDubbingAudioUrl = v.InferOutput<typeof AiDubbingAudioUrl>;
export const AiDubbingAudioUrl = v.object({
  url: v.string(),
  byteSize: maybe(v.number()),
  durationMs: maybe(v.number()),
});

export type AiDubbingDialogueLine = {
  id: string;
  text: string;
  voice: string;
  /** The silence after it. */
  pauseMs: number;
};

export type AiDubbingJobRequest = {
  mode: DubbingMode;
  title: string;
  /** For one voice; a dialogue has lines instead. */
  text?: string;
  dialogueLines?: AiDubbingDialogueLine[];
  settings: { voice: string; rate: number; pauseMs: number };
};
