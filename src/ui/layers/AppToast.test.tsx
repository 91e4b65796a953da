import { act, renderHook, screen } from '@testing-library/react-native';
import type { PropsWithChildren } from 'react';

import { AppToastProvider, useAppToast } from './AppToast';
import { LayerHost } from './LayerHost';

function App({ children }: PropsWithChildren) {
  return (
    <LayerHost>
      <AppToastProvider>{children}</AppToastProvider>
    </LayerHost>
  );
}

beforeEach(() => jest.useFakeTimers());

test('a newer toast replaces the older one and stays for its own time', () => {
  const { showToast } = renderHook(useAppToast, { wrapper: App }).result.current;
  act(() => showToast('旧的'));
  act(() => jest.advanceTimersByTime(1_500));
  act(() => showToast(' 新的 ', { tone: 'error' }));
  expect(screen.queryByText('旧的')).toBeNull();

  act(() => jest.advanceTimersByTime(2_100));
  expect(screen.getByText('新的')).toBeOnTheScreen();
  act(() => jest.advanceTimersByTime(400));
  expect(screen.queryByText('新的')).toBeNull();
});

test('a blank message leaves the present toast alone', () => {
  const { showToast } = renderHook(useAppToast, { wrapper: App }).result.current;
  act(() => showToast('保存成功'));
  act(() => showToast('  '));
  expect(screen.getByText('保存成功')).toBeOnTheScreen();
});
