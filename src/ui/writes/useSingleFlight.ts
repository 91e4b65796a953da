import { useLayoutEffect, useRef, useState } from 'react';

import {
  createSingleFlightAction,
  createSingleFlightGuard,
  type SingleFlightAction,
  type SingleFlightGuard,
} from './singleFlight';

/** One guard for the screen's whole life. */
export function useSingleFlightGuard(): SingleFlightGuard {
  const [guard] = useState(createSingleFlightGuard);
  return guard;
}

/** One action at a time for this screen. `isPending` redraws it: disable buttons, show a spinner. */
export function useSingleFlightAction(): { isPending: boolean; run: SingleFlightAction['run'] } {
  const [isPending, setIsPending] = useState(false);
  const [action] = useState(() => createSingleFlightAction(setIsPending));
  return { isPending, run: action.run };
}

/**
 * Runs a mutation of the query cache one at a time: `useSingleFlightMutationAction(saveWord.mutateAsync)`.
 * A failure ends here, since the mutation reports its own.
 */
export function useSingleFlightMutationAction<Variables>(
  mutateAsync: (variables: Variables) => Promise<unknown>,
): { isPending: boolean; mutate: (variables: Variables) => Promise<void> } {
  const { isPending, run } = useSingleFlightAction();
  const latestMutateAsync = useRef(mutateAsync);
  useLayoutEffect(() => {
    latestMutateAsync.current = mutateAsync;
  });

  const [mutate] = useState(() => async (variables: Variables) => {
    await run(() => latestMutateAsync.current(variables)).catch(() => {});
  });
  return { isPending, mutate };
}
