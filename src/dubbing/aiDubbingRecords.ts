export type DubbingMode = 'single' | 'dialogue';

export type AiDubbingVoice = { voice: string; displayName: string; gender: string };

export type AiDubbingConfig = {
  enabled: boolean;
  defaultVoice?: string;
  allowedVoices: AiDubbingVoice[];
  quota: {
    /** 0 for no limit. */
    perRequestCharacterLimit?: number;
    dailyGenerationLimit?: number;
    usedGenerationCount?: number;
  };
};

export type AiDubbingJob = {
  id: string;
  status: 'queued' | 'processing' | 'completed' | 'failed';
  errorCode?: string;
  errorMessage?: string;
  createdAt: string;
};

export type AiDubbingProject = { id: string; title?: string; mode: DubbingMode };

export type CreatedAiDubbingJob = { job: AiDubbingJob; project: AiDubbingProject };

/** Where a project's audio can be had for a while, without a token. */
export type AiDubbingAudioUrl = { url: string; byteSize?: number; durationMs?: number };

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
