import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Keyboard, Text } from 'react-native';
import { KeyboardRoom } from './KeyboardRoom';

test('a room ends where the keyboard begins, and gets its place back from it', () => {
  const tell: Record<string, (event: object) => void> = {};
  jest.spyOn(Keyboard, 'addListener').mockImplementation((name, listener) => {
    tell[name] = listener as (event: object) => void;
    return { remove: () => {} } as never;
  });
  render(
    <KeyboardRoom bottomInset={20}>
      <Text>Поле</Text>
    </KeyboardRoom>,
  );
  fireEvent(screen.root, 'layout', { nativeEvent: { layout: { y: 60, height: 740 } } });
  expect(screen.root).toHaveStyle({ paddingBottom: 0 });

  act(() => tell.keyboardWillShow!({ endCoordinates: { screenY: 500 } }));
  expect(screen.root).toHaveStyle({ paddingBottom: 280 });
  // Without its bars, Android's window ends at 730.
  act(() => tell.keyboardWillHide!({ endCoordinates: { screenY: 730 } }));
  expect(screen.root).toHaveStyle({ paddingBottom: 0 });
});
