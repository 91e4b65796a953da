import { act, renderHook } from '@testing-library/react-native';

import { useSingleFlightMutationAction } from './useSingleFlight';

test('two quick presses start one mutation, and a later press runs the newest one', async () => {
  let fail = () => {};
  const older = jest.fn(() => new Promise((_, reject) => (fail = () => reject(new Error('没有网络')))));
  const newer = jest.fn(async () => {});
  const { result, rerender } = renderHook(useSingleFlightMutationAction<string>, { initialProps: older });
  const { mutate } = result.current;

  act(() => void mutate('дом'));
  await act(() => mutate('дом'));
  expect(older).toHaveBeenCalledTimes(1);
  expect(result.current.isPending).toBe(true);

  await act(async () => fail());
  expect(result.current.isPending).toBe(false);

  rerender(newer);
  expect(result.current.mutate).toBe(mutate);
  await act(() => mutate('сад'));
  expect(newer).toHaveBeenCalledWith('сад');
});
