import { act, fireEvent, renderRouter, screen, waitFor } from 'expo-router/testing-library';
import type { ReactElement } from 'react';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { appRouter, AppStack } from '@/platform/router';
import { store } from '@/session/sessionStore';
import { answerRequests } from '../../test/answerRequests';
import { devicePlayers } from '../../test/deviceSound';
import { beLearner } from '../../test/signIn';
import { useSpeechButton } from './useSpeechButton';

/** Lets the server finish the speech that was asked for last. */
let finishSpeech: () => Promise<void>;

beforeEach(() => {
  devicePlayers.length = 0;
  unlockPrivacyNetworkForSession();
  beLearner();
  answerRequests(
    () =>
      new Promise((resolve) => {
        const body = { assetId: 'speech', status: 'completed', playbackUrl: 'https://store/speech.mp3' };
        finishSpeech = () => act(async () => resolve({ body }));
      }),
  );
});

function SpeakButton({ word }: { word: string }) {
  const { status, speak } = useSpeechButton();
  const descriptor = { sourceType: 'dictionary_word', stableKey: word } as const;
  return <Text onPress={() => speak(word, { descriptor })}>{`${word}: ${status}`}</Text>;
}

function open(page: ReactElement) {
  const _layout = () => (
    <Provider store={store}>
      <AppStack />
    </Provider>
  );
  renderRouter({ _layout, index: () => page, next: () => <Text>下一页</Text> });
  jest.useRealTimers();
}

const press = (text: string) => fireEvent.press(screen.getByText(text));

test('a button shows its own speech only, from the press to the end', async () => {
  open(
    <>
      <SpeakButton word="дом" />
      <SpeakButton word="мир" />
    </>,
  );
  press('дом: idle');
  await finishSpeech();
  await waitFor(() => expect(devicePlayers).toHaveLength(1));
  act(() => devicePlayers[0]!.sound());

  press('дом: speaking'); // Again, from the beginning.
  expect(screen.getByText('дом: loading')).toBeOnTheScreen();

  press('мир: idle');
  expect(screen.getByText('дом: idle')).toBeOnTheScreen();
  await finishSpeech();
  await waitFor(() => expect(devicePlayers).toHaveLength(2));
  act(() => devicePlayers[1]!.sound());
  expect(screen.getByText('мир: speaking')).toBeOnTheScreen();
  act(() => devicePlayers[1]!.finish());
  expect(screen.getByText('мир: idle')).toBeOnTheScreen();
});

test('speech that is still being made does not begin over the next page', async () => {
  open(<SpeakButton word="дом" />);
  press('дом: idle');
  act(() => appRouter.push('/next'));
  await finishSpeech();
  expect(devicePlayers).toHaveLength(0);
});

test('a view that closes falls silent', async () => {
  open(<SpeakButton word="дом" />);
  press('дом: idle');
  await finishSpeech();
  await waitFor(() => expect(devicePlayers).toHaveLength(1));
  screen.unmount();
  expect(devicePlayers[0]!.isReleased).toBe(true);
});
