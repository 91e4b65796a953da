/*
 * Drives a sheet through an owner that keeps its state, to check that each showing reports one
 * close followed by one dismissal, whichever way it was closed. The timers are fake, so a sheet
 * can be closed, reopened and inspected before pending timers have run.
 */
import SlidingSheet from '@gorhom/bottom-sheet';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { BackHandler, Text } from 'react-native';

import { AppBottomSheet } from './AppBottomSheet';
import { LayerHost } from './LayerHost';

/** An owner that, like many, forgets what the sheet showed once it has gone. */
function WordScreen({ log }: { log: string[] }) {
  const [word, setWord] = useState<string | null>(null);
  const [isOpen, setIsOpen] = useState(false);
  const open = () => {
    setWord('дом');
    setIsOpen(true);
  };
  const close = () => {
    log.push('close');
    setIsOpen(false);
  };
  const forget = () => {
    log.push('dismiss');
    setWord(null);
  };
  return (
    <>
      <Text onPress={open}>打开</Text>
      <AppBottomSheet label="单词" visible={isOpen} onClose={close} onDismiss={forget}>
        <Text>{word}</Text>
      </AppBottomSheet>
    </>
  );
}

/**
 * Holds the handler registered last, so that a test can play the phone's back button.
 */
let goBack = () => {};
beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(BackHandler, 'addEventListener').mockImplementation((_event, handler) => {
    goBack = handler as () => void;
    return { remove: () => {} };
  });
});

/**
 * Queries may skip what is hidden from screen readers, as a sheet is while it leaves.
 */
const hidden = { includeHiddenElements: true };

test.each([
  { means: 'its button', close: () => fireEvent.press(screen.getByRole('button', { name: '关闭' })) },
  { means: 'the back action', close: () => act(() => goBack()) },
  { means: 'a drag', close: () => act(() => screen.UNSAFE_getByType(SlidingSheet).props.onClose()) },
])('closed by $means, a sheet reports it once and can be opened again', ({ close }) => {
  const log: string[] = [];
  render(<WordScreen log={log} />, { wrapper: LayerHost });

  // The second round opens the sheet again before any timers were run, so the first showing may
  // still be on its way out.
  for (let showing = 1; showing <= 2; showing += 1) {
    fireEvent.press(screen.getByText('打开', hidden));
    expect(screen.getByText('дом')).toBeTruthy();
    close();
    // `splice(0)` also empties the log, so each round is judged by its own reports.
    expect(log.splice(0)).toEqual(['close', 'dismiss']);
  }

  // Only now do the pending timers run: the word must be gone, and nothing may be reported late.
  act(() => jest.runAllTimers());
  expect(screen.queryByText('дом', hidden)).toBeNull();
  expect(log).toEqual([]);
});

test('what a sheet showed stays while it slides away', () => {
  render(<WordScreen log={[]} />, { wrapper: LayerHost });
  fireEvent.press(screen.getByText('打开'));
  fireEvent.press(screen.getByRole('button', { name: '关闭' }));
  // The owner has set its word to null by now, so the sheet has to hold on to what it showed
  // before.
  expect(screen.getByText('дом', hidden)).toBeTruthy();
});
