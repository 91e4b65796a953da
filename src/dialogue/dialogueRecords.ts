import type {
  ScenarioDialogueLanguageOption,
  ScenarioDialogueMode,
  ScenarioDialogueVoiceOption,
} from '@/contracts';

/** What the server offers for conversations. */
export type ScenarioDialogueConfig = {
  voices: ScenarioDialogueVoiceOption[];
  languages: ScenarioDialogueLanguageOption[];
  scenarios: ScenarioDialogueMode[];
  /** Of one turn. */
  limits: { maxRecordingMs: number };
  defaults: { voice: string; targetLanguage: string; scenarioId: string };
};

type SpokenText = { role: 'user' | 'assistant'; text: string };

/** Earlier turns, oldest first: the learner's words, then the partner's. */
export type ScenarioDialogueResumeContext = { messages: SpokenText[] };

export type ScenarioDialogueSessionContext = { scenarioId: string; voice: string; targetLanguage: string };

export type ScenarioDialogueRealtimeSessionOptions = {
  /** New for each session. */
  idempotencyKey: string;
  /** Of the recordings that will be sent. */
  mimeType: string;
  /** Each turn is one complete file, not raw samples. */
  audioFormat: 'encoded_file';
  sessionContext: ScenarioDialogueSessionContext;
  resumeContext?: ScenarioDialogueResumeContext;
  /** Of the session that this one goes on from. */
  rolloverToken?: string;
};

export type ScenarioDialogueClientFrame =
  | ({ type: 'session.start' } & ScenarioDialogueRealtimeSessionOptions)
  | { type: 'audio.append'; audioBase64: string }
  | { type: 'audio.commit'; idempotencyKey: string }
  | { type: 'response.cancel' }
  | { type: 'session.cancel' };

export type ScenarioDialogueQueuePlace = {
  aheadCount: number;
  activeCount: number;
  maxConcurrentSessions: number;
};

export type ScenarioDialogueReply = {
  provider: string;
  model: string;
  userTranscript?: string;
  assistantText: string;
  /** The whole file. */
  assistantAudioBase64: string;
  assistantAudioMimeType: string;
  durationMs: number;
};

export type ScenarioDialogueServerFrame =
  | { type: 'session.started' }
  | ({ type: 'queue.waiting' } & ScenarioDialogueQueuePlace)
  | ({ type: 'queue.admitted' } & Omit<ScenarioDialogueQueuePlace, 'aheadCount'>)
  | { type: 'audio.processing' }
  | { type: 'provider.connecting' }
  | { type: 'user_transcript.done'; text: string }
  | { type: 'assistant_text.done'; text: string }
  | { type: 'assistant_audio.delta'; audioBase64: string }
  | ({ type: 'response.done' } & ScenarioDialogueReply)
  | { type: 'error'; code?: string; message?: string; rolloverToken?: string };

/** What was said before the sentence that is evaluated. */
export type ScenarioDialogueGrammarContext = {
  scenario: { id: string; name: string; summary: string };
  turns: SpokenText[];
};

export type ScenarioDialogueGrammarEvaluationRequest = {
  /** The same whenever the same sentence is sent. */
  requestId: string;
  text: string;
  context: ScenarioDialogueGrammarContext;
};

export type ScenarioDialogueGrammarEvaluation = {
  isCorrect: boolean;
  correctedText?: string;
  errorDetails: { originalText: string; correctedText: string; explanationZh: string }[];
  /** How well the sentence fits the conversation. */
  contextFit: 'aligned' | 'partially_aligned' | 'misaligned';
  contextAnalysisZh: string;
  suggestedReplyRussian?: string;
  improvementSuggestionsZh: string[];
  provider: 'deepseek';
  model: string;
};
