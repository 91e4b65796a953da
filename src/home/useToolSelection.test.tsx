import { act, renderRouter, screen } from 'expo-router/testing-library';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import { openPlatformDatabaseAsync } from '@/platform/storage/database';
import { AppStack } from '@/platform/router';
import { loginWithInternalCode } from '@/session/authActions';
import type { AuthUser } from '@/session/authRecords';
import { store } from '@/session/sessionStore';
import { saveCompletedTurn } from '@/storage/scenarioDialogueHistory';
import { useToolSelection, type SelectTool } from './useToolSelection';

let selectTool: SelectTool;

function openHome() {
  const pages = ['scenario-dialogue', 'scenario-dialogue-history'];
  renderRouter({
    _layout: () => (
      <Provider store={store}>
        <AppStack />
      </Provider>
    ),
    index: function Home() {
      selectTool = useToolSelection();
      return null;
    },
    ...Object.fromEntries(pages.map((page) => [page, () => <Text>{page}</Text>])),
  });
  // `renderRouter` stops the clock, but the database answers when it can.
  jest.useRealTimers();
}

/** With two quick presses, of which one counts. */
const openDialogue = () =>
  act(async () => {
    selectTool({ title: '情景对话' });
    selectTool({ title: '情景对话' });
  });
/** Those that others cover as well. */
const findScreens = (name: string) => screen.findAllByText(name, { includeHiddenElements: true });
const signIn = () =>
  act(() => {
    const session = { accessToken: 'token', user: { id: 'anna' } as AuthUser };
    store.dispatch(loginWithInternalCode.fulfilled(session, '', { code: '', idempotencyKey: '' }));
  });

test('the dialogue waits until it is known who is there, then begins, or goes on where it has a past', async () => {
  openHome();
  await openDialogue();
  expect(screen.queryByText('scenario-dialogue')).toBeNull();

  signIn();
  await openDialogue();
  expect(await findScreens('scenario-dialogue')).toHaveLength(1);
  screen.unmount();

  await saveCompletedTurn({
    userId: 'anna',
    scenarioId: 'cafe',
    scenarioTitleSnapshot: '咖啡馆',
    voiceSnapshot: 'alena',
    targetLanguageSnapshot: 'zh',
    userText: 'Кофе, пожалуйста.',
    assistantText: 'Конечно!',
  });
  openHome();
  await openDialogue();
  expect(await findScreens('scenario-dialogue-history')).toHaveLength(1);
  screen.unmount();

  const database = await openPlatformDatabaseAsync('brisvanel.db');
  await database.execAsync('drop table scenario_dialogue_conversations');
  openHome();
  await openDialogue();
  expect(await findScreens('scenario-dialogue-history')).toHaveLength(1);
});
