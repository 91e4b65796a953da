export type SerialQueue = <Result>(task: () => Promise<Result>) => Promise<Result>;

/** Gives a function that runs each task once the one before it has ended, however that ended. */
export function createSerialQueue(): SerialQueue {
  let last: Promise<unknown> = Promise.resolve();
  return (task) => {
    const result = last.then(task);
    last = result.catch(() => {});
    return result;
  };
}
