import type { KeyboardEvent } from 'react';
import { Text, type TextProps } from 'react-native';

/** In a browser a `Text` can be reached with the keyboard, but takes clicks alone. */
export function PressableText(props: TextProps) {
  return <Text {...props} {...{ onKeyDown: clickOnKey }} />;
}

function clickOnKey(event: KeyboardEvent<HTMLElement>) {
  const isButton = event.currentTarget.role === 'button';
  if (event.key !== 'Enter' && !(isButton && event.key === ' ')) return;
  event.preventDefault();
  event.stopPropagation();
  event.currentTarget.click();
}
