/*
 * Checks that pressing an action calls its handler and nothing else: `visible` stays true here, so
 * the dialog must still be there afterwards.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';

import { AppDialog } from './AppDialog';
import { LayerHost } from './LayerHost';

test('a dialog reports what was pressed and leaves closing to its owner', () => {
  const onClose = jest.fn();
  const onDelete = jest.fn();
  render(
    <AppDialog
      visible
      title="删除记录"
      onClose={onClose}
      primaryAction={{ label: '删除', onPress: onDelete }}
      secondaryAction={{ label: '取消', onPress: onClose, disabled: true }}
    />,
    { wrapper: LayerHost },
  );

  fireEvent.press(screen.getByRole('button', { name: '删除' }));
  // `onClose` is this button's handler too, so the check below also proves that a disabled action
  // does nothing.
  fireEvent.press(screen.getByRole('button', { name: '取消' }));
  expect(onDelete).toHaveBeenCalledTimes(1);
  expect(onClose).not.toHaveBeenCalled();
  expect(screen.getByRole('heading', { name: '删除记录' })).toBeOnTheScreen();
});
