import { openPlatformDatabaseAsync } from '@/platform/storage/database';
import { loadOcrHistory, saveOcrHistory } from './photoOcrHistory';
import {
  clearScenarioDialogueHistory,
  getConversation,
  getMessages,
  listConversations,
  projectScenarioDialogueResumeContext,
  saveCompletedTurn,
  type ScenarioDialogueCompletedTurn,
} from './scenarioDialogueHistory';

const turn = (changes: Partial<ScenarioDialogueCompletedTurn> = {}): ScenarioDialogueCompletedTurn => ({
  userId: 'anna',
  scenarioId: 'cafe',
  scenarioTitleSnapshot: '咖啡馆',
  voiceSnapshot: 'alena',
  targetLanguageSnapshot: 'zh',
  userText: 'Кофе, пожалуйста.',
  assistantText: 'Конечно!',
  ...changes,
});

beforeEach(async () => {
  await clearScenarioDialogueHistory('anna');
  await clearScenarioDialogueHistory('boris');
});

test('a conversation grows turn by turn and keeps the snapshots of the first', async () => {
  const first = await saveCompletedTurn(turn({ completedAt: '2026-01-01T10:00:00.000Z' }));
  const conversationId = first.conversation.id;
  const { conversation } = await saveCompletedTurn(
    turn({
      conversationId,
      scenarioTitleSnapshot: '新标题',
      voiceSnapshot: 'boris',
      assistantText: ' С молоком\n или  без? ',
      completedAt: '2026-01-01T10:01:00.000Z',
    }),
  );

  expect(conversation).toEqual({
    ...first.conversation,
    lastMessageAt: '2026-01-01T10:01:00.000Z',
    lastMessagePreview: 'С молоком или без?',
    messageCount: 4,
  });
  expect(await getConversation('anna', conversationId)).toEqual(conversation);
  const messages = await getMessages('anna', conversationId);
  expect(messages.map((message) => message.sequence)).toEqual([1, 2, 3, 4]);
  expect(messages[3]?.text).toBe('С молоком\n или  без?');
});

test('nobody can write into the conversation of another user', async () => {
  const { conversation } = await saveCompletedTurn(turn());

  await expect(saveCompletedTurn(turn({ userId: 'boris', conversationId: conversation.id }))).rejects.toThrow(
    'SCENARIO_DIALOGUE_HISTORY_CONVERSATION_FORBIDDEN',
  );

  expect(await getConversation('anna', conversation.id)).toEqual(conversation);
  expect(await listConversations('boris')).toEqual([]);
});

test('a save that fails half-way leaves nothing behind, and another store keeps what it writes meanwhile', async () => {
  const { conversation } = await saveCompletedTurn(turn());
  const database = await openPlatformDatabaseAsync('brisvanel.db');
  await database.execAsync(`
    create trigger broken before insert on scenario_dialogue_messages when new.role = 'assistant'
    begin select raise(abort, 'disk full'); end`);

  const save = saveCompletedTurn(turn({ conversationId: conversation.id }));
  const otherSave = saveOcrHistory({ recognizedText: 'Выход', sourceLanguage: 'ru' });

  await expect(save).rejects.toThrow('disk full');
  await otherSave;
  await database.execAsync('drop trigger broken');
  expect(await loadOcrHistory()).toMatchObject([{ recognizedText: 'Выход' }]);
  expect(await getConversation('anna', conversation.id)).toEqual(conversation);
  expect(await getMessages('anna', conversation.id)).toHaveLength(2);
});

test('the 21st conversation of a user takes the place of the oldest, messages included', async () => {
  const { conversation: kept } = await saveCompletedTurn(turn({ userId: 'boris', completedAt: '2020' }));
  const { conversation: oldest } = await saveCompletedTurn(turn({ completedAt: '2021' }));
  for (let place = 0; place < 20; place += 1) await saveCompletedTurn(turn());

  expect(await listConversations('anna')).toHaveLength(20);
  expect(await getConversation('anna', oldest.id)).toBeNull();
  expect(await getMessages('anna', oldest.id)).toEqual([]);
  expect(await listConversations('boris')).toEqual([kept]);
});

test('a turn with a blank text is refused', async () => {
  await expect(saveCompletedTurn(turn({ userText: ' ' }))).rejects.toThrow(
    'SCENARIO_DIALOGUE_HISTORY_INVALID_TURN',
  );
});

describe('what a resumed conversation begins with', () => {
  const project = (script: string) => {
    const messages = script.split(' ').map((word, place) => ({
      sequence: place,
      role: word.startsWith('u') ? ('user' as const) : ('assistant' as const),
      text: word.slice(1),
    }));
    return projectScenarioDialogueResumeContext(messages.reverse())
      ?.messages.map(({ text }) => text)
      .join('');
  };

  test.each([
    { script: 'uA uB aC aD u aE uF aG', context: 'BCFG', because: 'only an answered message makes a turn' },
    { script: 'uA aB '.repeat(2) + 'uC aD '.repeat(6).trim(), context: 'CD'.repeat(6), because: 'six turns' },
    { script: 'aA uB', context: undefined, because: 'no turn is complete' },
  ])('$because', ({ script, context }) => {
    expect(project(script)).toBe(context);
  });
});
