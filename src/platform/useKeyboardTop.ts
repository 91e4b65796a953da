import { useEffect, useState } from 'react';
import { Keyboard, type KeyboardEvent, Platform } from 'react-native';

// An iPhone tells beforehand, so that the page can move along.
const [SHOWN, HIDDEN] =
  Platform.OS === 'ios'
    ? (['keyboardWillShow', 'keyboardWillHide'] as const)
    : (['keyboardDidShow', 'keyboardDidHide'] as const);

/** Where the keyboard begins, counted from the top of the window; without one undefined. */
export function useKeyboardTop(): number | undefined {
  const [top, setTop] = useState(() => readTop(Keyboard.metrics()));
  useEffect(() => {
    const follow = (event: KeyboardEvent, nextTop?: number) => {
      Keyboard.scheduleLayoutAnimation(event);
      setTop(nextTop);
    };
    const subscriptions = [
      Keyboard.addListener(SHOWN, (event) => follow(event, readTop(event.endCoordinates))),
      // The place that Android names here leaves out its bars.
      Keyboard.addListener(HIDDEN, (event) => follow(event)),
    ];
    return () => subscriptions.forEach((subscription) => subscription.remove());
  }, []);
  return top;
}

/** An iPhone that fades instead of moving says 0. */
function readTop(keyboard: { screenY: number } | undefined): number | undefined {
  return keyboard?.screenY || undefined;
}
