import type { DatabaseStatements, PlatformDatabase } from '@/platform/storage/database.types';
import { addMissingColumns, insertRow, createHistoryOpener, readNextTime } from './historyDatabase';

/** Conversations kept for each learner. */
export const SCENARIO_DIALOGUE_HISTORY_LIMIT = 20;
/** Turns that a resumed conversation hands to the dialogue partner. */
export const SCENARIO_DIALOGUE_RESUME_TURN_LIMIT = 6;

/** The snapshots are those of the conversation's first turn. */
export type ScenarioDialogueConversationSummary = {
  id: string;
  userId: string;
  scenarioId: string;
  scenarioTitleSnapshot: string;
  voiceSnapshot?: string;
  targetLanguageSnapshot: string | null;
  createdAt: string;
  lastMessageAt: string;
  lastMessagePreview: string;
  messageCount: number;
};

export type ScenarioDialoguePersistedMessage = {
  id: string;
  conversationId: string;
  userId: string;
  /** Counts from 1 within the conversation. */
  sequence: number;
  role: 'user' | 'assistant';
  text: string;
  createdAt: string;
};

/** What the learner said and what the partner answered. */
export type ScenarioDialogueCompletedTurn = {
  userId: string;
  /** The conversation to continue; without one, a new conversation begins. */
  conversationId?: string;
  scenarioId: string;
  scenarioTitleSnapshot: string;
  voiceSnapshot: string;
  targetLanguageSnapshot: string;
  userText: string;
  assistantText: string;
  completedAt?: string;
};

export type ScenarioDialogueSaveResult = {
  conversation: ScenarioDialogueConversationSummary;
  messages: [ScenarioDialoguePersistedMessage, ScenarioDialoguePersistedMessage];
};

export type ScenarioDialogueResumeContext = { messages: { role: 'user' | 'assistant'; text: string }[] };

const openHistory = createHistoryOpener(
  'scenario_dialogue_conversations',
  `
      id text primary key not null,
      user_id text not null,
      scenario_id text not null,
      scenario_title_snapshot text not null,
      voice_snapshot text,
      target_language_snapshot text,
      created_at text not null,
      last_message_at text not null,
      last_message_preview text not null,
      message_count integer not null`,
  prepareMessages,
);

async function prepareMessages(database: PlatformDatabase): Promise<void> {
  await database.execAsync(`
        create table if not exists scenario_dialogue_messages (
      id text primary key not null,
      conversation_id text not null references scenario_dialogue_conversations (id) on delete cascade,
      user_id text not null,
      sequence integer not null,
      role text not null check (role in ('user', 'assistant')),
      text text not null,
      created_at text not null,
      unique (conversation_id, sequence)
    );
    create index if not exists scenario_dialogue_conversations_user_last_message_idx
      on scenario_dialogue_conversations (user_id, last_message_at desc, id desc);
    create index if not exists scenario_dialogue_messages_conversation_sequence_idx
      on scenario_dialogue_messages (conversation_id, sequence);
    create index if not exists scenario_dialogue_messages_user_conversation_idx
      on scenario_dialogue_messages (user_id, conversation_id);`);
  await addMissingColumns(database, 'scenario_dialogue_conversations', {
    voice_snapshot: 'text',
    target_language_snapshot: 'text',
  });
}

/** Stores the turn whole or not at all, and drops the learner's oldest conversations. */
export async function saveCompletedTurn(
  turn: ScenarioDialogueCompletedTurn,
): Promise<ScenarioDialogueSaveResult> {
  assertValidScenarioDialogueCompletedTurn(turn);
  const database = await openHistory();
  return database.withTransactionAsync((transaction) => writeTurn(transaction, turn));
}

/** The last continued first. */
export async function listConversations(userId: string): Promise<ScenarioDialogueConversationSummary[]> {
  const database = await openHistory();
  const rows = await database.getAllAsync<ConversationRow>(
    `${SELECT_CONVERSATIONS} where user_id = ? order by last_message_at desc, id desc limit ?`,
    [userId, SCENARIO_DIALOGUE_HISTORY_LIMIT],
  );
  return rows.map(readConversationRow);
}

export async function getConversation(
  userId: string,
  conversationId: string,
): Promise<ScenarioDialogueConversationSummary | null> {
  const database = await openHistory();
  const row = await database.getFirstAsync<ConversationRow>(
    `${SELECT_CONVERSATIONS} where user_id = ? and id = ?`,
    [userId, conversationId],
  );
  return row && readConversationRow(row);
}

export async function getMessages(
  userId: string,
  conversationId: string,
): Promise<ScenarioDialoguePersistedMessage[]> {
  const database = await openHistory();
  return database.getAllAsync(
    `select id, conversation_id as conversationId, user_id as userId, sequence, role, text,
            created_at as createdAt
     from scenario_dialogue_messages where user_id = ? and conversation_id = ? order by sequence`,
    [userId, conversationId],
  );
}

export async function clearScenarioDialogueHistory(userId: string): Promise<void> {
  const database = await openHistory();
  await database.withTransactionAsync(async (transaction) => {
    await transaction.runAsync('delete from scenario_dialogue_messages where user_id = ?', [userId]);
    await transaction.runAsync('delete from scenario_dialogue_conversations where user_id = ?', [userId]);
  });
}

export function assertValidScenarioDialogueCompletedTurn(turn: ScenarioDialogueCompletedTurn): void {
  const required = [
    turn.userId,
    turn.scenarioId,
    turn.scenarioTitleSnapshot,
    turn.voiceSnapshot,
    turn.targetLanguageSnapshot,
    turn.userText,
    turn.assistantText,
  ];
  if (required.some((text) => !text?.trim())) throw new Error('SCENARIO_DIALOGUE_HISTORY_INVALID_TURN');
}

export function normalizeScenarioDialogueMessagePreview(text: string): string {
  return text.trim().replace(/\s+/g, ' ');
}

/** The summary of a conversation that has just begun. */
export function buildScenarioDialogueConversationSummary(
  first: Omit<ScenarioDialogueCompletedTurn, 'userText' | 'completedAt'> & {
    conversationId: string;
    createdAt: string;
    messageCount: number;
  },
): ScenarioDialogueConversationSummary {
  return {
    id: first.conversationId,
    userId: first.userId,
    scenarioId: first.scenarioId,
    scenarioTitleSnapshot: first.scenarioTitleSnapshot.trim(),
    voiceSnapshot: first.voiceSnapshot.trim(),
    targetLanguageSnapshot: first.targetLanguageSnapshot,
    createdAt: first.createdAt,
    lastMessageAt: first.createdAt,
    lastMessagePreview: normalizeScenarioDialogueMessagePreview(first.assistantText),
    messageCount: first.messageCount,
  };
}

export function createScenarioDialogueHistoryId(kind: 'conversation' | 'message'): string {
  return `scenario-dialogue-${kind}-${Date.now()}-${Math.random().toString(36).slice(2, 10)}`;
}

/** The last complete turns, for the partner to pick up the thread; nothing when there is none. */
export function projectScenarioDialogueResumeContext(
  messages: Pick<ScenarioDialoguePersistedMessage, 'sequence' | 'role' | 'text'>[],
  turnLimit = SCENARIO_DIALOGUE_RESUME_TURN_LIMIT,
): ScenarioDialogueResumeContext | undefined {
  const turns: ScenarioDialogueResumeContext['messages'][] = [];
  let waiting: string | undefined;
  for (const message of [...messages].sort((a, b) => a.sequence - b.sequence)) {
    const text = message.text?.trim();
    if (text && waiting && message.role === 'assistant') {
      turns.push([
        { role: 'user', text: waiting },
        { role: 'assistant', text },
      ]);
    }
    waiting = message.role === 'user' ? text : undefined;
  }
  return turns.length > 0 ? { messages: turns.slice(-turnLimit).flat() } : undefined;
}

/** Date and time as the history list shows them; empty for what is no time. */
export function formatScenarioDialogueHistoryTime(value: string, locale?: string): string {
  const time = new Date(value);
  if (Number.isNaN(time.getTime())) return '';
  return time.toLocaleString(locale, {
    year: 'numeric',
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
  });
}

type ConversationRow = Omit<ScenarioDialogueConversationSummary, 'voiceSnapshot'> & {
  voiceSnapshot: string | null;
};

const SELECT_CONVERSATIONS = `
  select id, user_id as userId, scenario_id as scenarioId, scenario_title_snapshot as scenarioTitleSnapshot,
         voice_snapshot as voiceSnapshot, target_language_snapshot as targetLanguageSnapshot,
         created_at as createdAt, last_message_at as lastMessageAt,
         last_message_preview as lastMessagePreview, message_count as messageCount
  from scenario_dialogue_conversations`;

async function writeTurn(
  transaction: DatabaseStatements,
  turn: ScenarioDialogueCompletedTurn,
): Promise<ScenarioDialogueSaveResult> {
  const { userId } = turn;
  const conversationId = turn.conversationId?.trim() || createScenarioDialogueHistoryId('conversation');
  const createdAt = turn.completedAt ?? (await readTurnTime(transaction, userId));

  const earlier = await transaction.getFirstAsync<ConversationRow>(`${SELECT_CONVERSATIONS} where id = ?`, [
    conversationId,
  ]);
  if (earlier && earlier.userId !== userId) {
    throw new Error('SCENARIO_DIALOGUE_HISTORY_CONVERSATION_FORBIDDEN');
  }
  const conversation = earlier
    ? await continueConversation(transaction, readConversationRow(earlier), turn.assistantText, createdAt)
    : await beginConversation(transaction, { ...turn, conversationId, createdAt });

  const last = await transaction.getFirstAsync<{ sequence: number | null }>(
    `select max(sequence) as sequence from scenario_dialogue_messages
     where user_id = ? and conversation_id = ?`,
    [userId, conversationId],
  );
  const buildMessage = (role: 'user' | 'assistant', text: string, place: number) => ({
    id: createScenarioDialogueHistoryId('message'),
    conversationId,
    userId,
    sequence: (last?.sequence ?? 0) + place,
    role,
    text: text.trim(),
    createdAt,
  });
  const messages: ScenarioDialogueSaveResult['messages'] = [
    buildMessage('user', turn.userText, 1),
    buildMessage('assistant', turn.assistantText, 2),
  ];
  for (const message of messages) {
    await insertRow(transaction, 'scenario_dialogue_messages', {
      id: message.id,
      conversation_id: message.conversationId,
      user_id: message.userId,
      sequence: message.sequence,
      role: message.role,
      text: message.text,
      created_at: message.createdAt,
    });
  }

  await dropOldConversations(transaction, userId);
  return { conversation, messages };
}

async function readTurnTime(transaction: DatabaseStatements, userId: string): Promise<string> {
  const time = await readNextTime(transaction, 'scenario_dialogue_conversations', {
    timeColumn: 'last_message_at',
    where: 'where user_id = ?',
    params: [userId],
  });
  return new Date(time).toISOString();
}

async function beginConversation(
  transaction: DatabaseStatements,
  turn: ScenarioDialogueCompletedTurn & { conversationId: string; createdAt: string },
): Promise<ScenarioDialogueConversationSummary> {
  const conversation = buildScenarioDialogueConversationSummary({ ...turn, messageCount: 2 });
  await insertRow(transaction, 'scenario_dialogue_conversations', {
    id: conversation.id,
    user_id: conversation.userId,
    scenario_id: conversation.scenarioId,
    scenario_title_snapshot: conversation.scenarioTitleSnapshot,
    voice_snapshot: conversation.voiceSnapshot ?? null,
    target_language_snapshot: conversation.targetLanguageSnapshot,
    created_at: conversation.createdAt,
    last_message_at: conversation.lastMessageAt,
    last_message_preview: conversation.lastMessagePreview,
    message_count: conversation.messageCount,
  });
  return conversation;
}

async function continueConversation(
  transaction: DatabaseStatements,
  earlier: ScenarioDialogueConversationSummary,
  assistantText: string,
  lastMessageAt: string,
): Promise<ScenarioDialogueConversationSummary> {
  const conversation = {
    ...earlier,
    lastMessageAt,
    lastMessagePreview: normalizeScenarioDialogueMessagePreview(assistantText),
    messageCount: earlier.messageCount + 2,
  };
  await transaction.runAsync(
    `update scenario_dialogue_conversations
     set last_message_at = ?, last_message_preview = ?, message_count = ? where id = ?`,
    [lastMessageAt, conversation.lastMessagePreview, conversation.messageCount, conversation.id],
  );
  return conversation;
}

async function dropOldConversations(transaction: DatabaseStatements, userId: string): Promise<void> {
  const old = await transaction.getAllAsync<{ id: string }>(
    `select id from scenario_dialogue_conversations where user_id = ?
     order by last_message_at desc, id desc limit -1 offset ?`,
    [userId, SCENARIO_DIALOGUE_HISTORY_LIMIT],
  );
  for (const { id } of old) {
    // SQLite enforces foreign keys only on request, so nothing cascades.
    await transaction.runAsync(
      'delete from scenario_dialogue_messages where user_id = ? and conversation_id = ?',
      [userId, id],
    );
    await transaction.runAsync('delete from scenario_dialogue_conversations where id = ?', [id]);
  }
}

function readConversationRow({
  voiceSnapshot,
  ...rest
}: ConversationRow): ScenarioDialogueConversationSummary {
  return { ...rest, ...(voiceSnapshot !== null && { voiceSnapshot }) };
}
