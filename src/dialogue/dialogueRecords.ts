import * as v from 'valibot';
import type {
  ScenarioDialogueLanguageOption,
  ScenarioDialogueMode,
  ScenarioDialogueVoiceOption,
} from '@/contracts';
import { maybe, numberOrZero, textOrEmpty } from '@/session/answers';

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

export type ScenarioDialogueQueuePlace = v.InferOutput<typeof ScenarioDialogueQueuePlace>;
export const ScenarioDialogueQueuePlace = v.object({
  aheadCount: numberOrZero,
  activeCount: numberOrZero,
  maxConcurrentSessions: numberOrZero,
});

export type ScenarioDialogueReply = v.InferOutput<typeof ScenarioDialogueReply>;
export const ScenarioDialogueReply = v.object({
  provider: textOrEmpty,
  model: textOrEmpty,
  userTranscript: maybe(v.string()),
  assistantText: v.string(),
  /** The whole file. */
  assistantAudioBase64: textOrEmpty,
  assistantAudioMimeType: textOrEmpty,
  durationMs: numberOrZero,
});

const { activeCount, maxConcurrentSessions } = ScenarioDialogueQueuePlace.entries;

export type ScenarioDialogueServerFrame = v.InferOutput<typeof ScenarioDialogueServerFrame>;
export const ScenarioDialogueServerFrame = v.variant('type', [
  v.object({ type: v.literal('session.started') }),
  v.object({ type: v.literal('queue.waiting'), ...ScenarioDialogueQueuePlace.entries }),
  v.object({ type: v.literal('queue.admitted'), activeCount, maxConcurrentSessions }),
  v.object({ type: v.literal('audio.processing') }),
  v.object({ type: v.literal('provider.connecting') }),
  v.object({ type: v.literal('user_transcript.done'), text: textOrEmpty }),
  v.object({ type: v.literal('assistant_text.done'), text: textOrEmpty }),
  v.object({ type: v.literal('assistant_audio.delta'), audioBase64: textOrEmpty }),
  v.object({ type: v.literal('response.done'), ...ScenarioDialogueReply.entries }),
  // An error ends the session however badly it is written.
  v.object({
    type: v.literal('error'),
    code: maybe(v.string()),
    message: maybe(v.string()),
    rolloverToken: maybe(v.string()),
  }),
]);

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

const filledText = v.pipe(
  v.string(),
  v.check((text) => text.trim() !== ''),
);

/** Without all of its parts, an evaluation would praise what nobody has looked at. */
export type ScenarioDialogueGrammarEvaluation = v.InferOutput<typeof ScenarioDialogueGrammarEvaluation>;
export const ScenarioDialogueGrammarEvaluation = v.pipe(
  v.object({
    isCorrect: v.boolean(),
    correctedText: v.nullish(v.string()),
    errorDetails: v.array(
      v.object({ originalText: v.string(), correctedText: v.string(), explanationZh: v.string() }),
    ),
    /** How well the sentence fits the conversation. */
    contextFit: v.picklist(['aligned', 'partially_aligned', 'misaligned']),
    contextAnalysisZh: filledText,
    suggestedReplyRussian: v.nullish(v.string()),
    improvementSuggestionsZh: v.array(v.string()),
    provider: v.literal('deepseek'),
    model: v.string(),
  }),
  // Whoever was off the point is shown something better.
  v.check(
    ({ contextFit, suggestedReplyRussian }) =>
      contextFit === 'aligned' || v.is(filledText, suggestedReplyRussian),
  ),
);
