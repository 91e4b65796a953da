import { createSingleFlightAction, createSingleFlightGuard } from './singleFlight';

test('a second run is dropped until the first has ended, also in failure', async () => {
  const guard = createSingleFlightGuard();
  let fail = () => {};
  const first = guard.run(() => new Promise((_, reject) => (fail = () => reject(new Error('没有网络')))));
  const second = jest.fn();

  await expect(guard.run(second)).resolves.toBeUndefined();
  expect(guard.tryEnter()).toBe(false);
  expect(second).not.toHaveBeenCalled();

  fail();
  await expect(first).rejects.toThrow('没有网络');
  await expect(guard.run(async () => '好')).resolves.toBe('好');
});

test('an action reports its beginning and its end, also in failure', async () => {
  const changes: boolean[] = [];
  const action = createSingleFlightAction((isPending) => changes.push(isPending));
  const run = expect(action.run(() => Promise.reject(new Error()))).rejects.toThrow();
  await action.run(async () => {});
  await run;

  expect(changes).toEqual([true, false]);
  expect(action.isPending()).toBe(false);
});
