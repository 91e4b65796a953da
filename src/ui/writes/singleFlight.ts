/** Keeps a second tap from starting what is still running: the tap is dropped, not queued. */
export type SingleFlightGuard = {
  /**
   * For work that does not end with one promise. Each `true` needs a `leave` on every way out: success,
   * failure and early return.
   */
  tryEnter: () => boolean;
  leave: () => void;
  /** Gives nothing when the guard is busy. */
  run: <Result>(action: () => Promise<Result>) => Promise<Result | undefined>;
};

export function createSingleFlightGuard(): SingleFlightGuard {
  let isBusy = false;
  const tryEnter = () => {
    if (isBusy) return false;
    isBusy = true;
    return true;
  };
  const leave = () => {
    isBusy = false;
  };
  return {
    tryEnter,
    leave,
    async run(action) {
      if (!tryEnter()) return undefined;
      try {
        return await action();
      } finally {
        leave();
      }
    },
  };
}

export type SingleFlightAction = {
  isPending: () => boolean;
  /** Gives nothing while an earlier action is pending. */
  run: SingleFlightGuard['run'];
};

/** A guard that tells when its work begins and ends. */
export function createSingleFlightAction(onPendingChange?: (isPending: boolean) => void): SingleFlightAction {
  const guard = createSingleFlightGuard();
  let pending = false;
  const setPending = (isPending: boolean) => {
    pending = isPending;
    onPendingChange?.(isPending);
  };
  return {
    isPending: () => pending,
    run: (action) =>
      guard.run(async () => {
        setPending(true);
        try {
          return await action();
        } finally {
          setPending(false);
        }
      }),
  };
}
