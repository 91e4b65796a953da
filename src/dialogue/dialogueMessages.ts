import type { ScenarioDialoguePersistedMessage } from '@/storage/scenarioDialogueHistory';
import { formatClockTime } from '@/ui/formatClockTime';
import type { ScenarioDialogueScenarioOption } from './dialogueConfig';
import type { ScenarioDialogueGrammarContext } from './dialogueRecords';

/** A bubble of the conversation. */
export type ScenarioDialogueMessage = {
  id: string;
  role: 'user' | 'assistant';
  russian: string;
  /** As hours and minutes. */
  time: string;
  /** Sent, and not answered yet. */
  pending?: boolean;
  failed?: boolean;
  /** The text is what the learner was heard to say, not a remark of the application. */
  recognizedTranscript?: boolean;
  /** The sound of an answer; restored answers have none. */
  playbackUri?: string;
};

export const SCENARIO_DIALOGUE_PENDING_USER_LABEL = '语音已发送，识别中...';
/** For a turn that is over though nobody knows what was said. */
export const SCENARIO_DIALOGUE_SUBMITTED_USER_LABEL = '已提交语音';
const FAILED_USER_LABEL = '发送失败，请重试';

const GRAMMAR_CONTEXT_TURNS = 8;

export function createDialogueMessage(
  role: ScenarioDialogueMessage['role'],
  content: Omit<ScenarioDialogueMessage, 'id' | 'role' | 'time'>,
): ScenarioDialogueMessage {
  const id = `${role}-${Date.now()}-${Math.random().toString(36).slice(2)}`;
  return { id, role, time: formatMessageTime(new Date()), ...content };
}

/** The partner's first words. The same scenario opens with the same message, which may have been translated. */
export function createInitialDialogueMessages({
  id,
  initialAssistantText,
}: ScenarioDialogueScenarioOption): ScenarioDialogueMessage[] {
  const time = formatMessageTime(new Date());
  return [{ id: `assistant-initial-${id}`, role: 'assistant', russian: initialAssistantText, time }];
}

export function restoreDialogueMessages(
  stored: ScenarioDialoguePersistedMessage[],
): ScenarioDialogueMessage[] {
  return stored.map(({ id, role, text, createdAt }) => ({
    id,
    role,
    russian: text,
    time: formatMessageTime(new Date(createdAt)),
    recognizedTranscript: role === 'user',
  }));
}

function formatMessageTime(time: Date): string {
  return Number.isNaN(time.getTime()) ? '' : formatClockTime(time);
}

export const hearUser = (transcript: string) => ({ russian: transcript, recognizedTranscript: true });

export const settleUserMessage = (transcript: string | undefined) => ({
  pending: false,
  ...(transcript ? hearUser(transcript) : { russian: SCENARIO_DIALOGUE_SUBMITTED_USER_LABEL }),
});

export const failUserMessage = () => ({
  russian: FAILED_USER_LABEL,
  pending: false,
  failed: true,
  recognizedTranscript: false,
});

export function canEvaluateScenarioDialogueGrammar(message: ScenarioDialogueMessage): boolean {
  const { role, pending, failed, recognizedTranscript } = message;
  return role === 'user' && !pending && !failed && recognizedTranscript === true && hasWords(message);
}

function hasWords({ russian }: ScenarioDialogueMessage): boolean {
  const text = russian.trim();
  return text !== '' && text !== SCENARIO_DIALOGUE_SUBMITTED_USER_LABEL;
}

/** What stood before the sentence, for judging how it fits. */
export function buildScenarioDialogueGrammarContext(
  messages: ScenarioDialogueMessage[],
  targetMessageId: string,
  { id, title, subtitle }: ScenarioDialogueScenarioOption,
): ScenarioDialogueGrammarContext {
  const place = messages.findIndex((message) => message.id === targetMessageId);
  const turns = messages
    .slice(0, Math.max(0, place))
    .filter((message) => !message.pending && !message.failed && hasWords(message))
    .slice(-GRAMMAR_CONTEXT_TURNS)
    .map(({ role, russian }) => ({ role, text: russian.trim().slice(0, 500) }));
  const scenario = {
    id: id.trim().slice(0, 120),
    name: title.trim().slice(0, 120),
    summary: subtitle.trim().slice(0, 500),
  };
  return { scenario, turns };
}
