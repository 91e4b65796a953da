import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { useState } from 'react';
import { Pressable, Text, TextInput, View } from 'react-native';

import { Layer, LayerHost } from './LayerHost';

function Screen() {
  const [open, setOpen] = useState<string[]>([]);
  const close = (name: string) => setOpen((names) => names.filter((other) => other !== name));
  return (
    <>
      <Pressable role="button" onPress={() => setOpen(['dialog', 'sheet'])}>
        <Text>打开</Text>
      </Pressable>
      {open.includes('dialog') && (
        <Layer kind="dialog" onBack={() => close('dialog')}>
          <View role="dialog" aria-modal aria-label="对话框" />
        </Layer>
      )}
      {open.includes('sheet') && (
        <Layer kind="sheet" onBack={() => close('sheet')}>
          <View role="dialog" aria-modal aria-label="面板">
            <TextInput />
          </View>
        </Layer>
      )}
      <Layer kind="toast">
        <Text>提示</Text>
      </Layer>
    </>
  );
}

test('only the top sheet or dialog can be reached; going back closes it and returns the focus', async () => {
  render(<Screen />, { wrapper: LayerHost });
  const opener = screen.getByRole('button', { name: '打开' });
  act(() => opener.focus());
  fireEvent.click(opener);

  // What lies below is hidden from `getByRole` as it is from a screen reader.
  expect(screen.getByRole('dialog')).toBe(screen.getByLabelText('对话框'));
  expect(screen.getByRole('dialog')).toBe(document.activeElement);
  expect(screen.queryByRole('button')).toBeNull();

  fireEvent.keyDown(document.activeElement!, { key: 'Escape' });
  await waitFor(() => expect(screen.getByRole('dialog')).toBe(screen.getByLabelText('面板')));

  // In Safari this key gave up what was being composed.
  fireEvent.keyDown(screen.getByRole('textbox'), { key: 'Escape', keyCode: 229 });
  await act(() => new Promise((resolve) => setTimeout(resolve)));
  fireEvent.keyDown(screen.getByRole('textbox'), { key: 'Escape' });
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(opener).toBe(document.activeElement);
});
