import type { ComponentRef, KeyboardEvent } from 'react';
import { Text, type TextProps } from 'react-native';

/** In a browser a `Text` can be reached with the keyboard, but takes clicks alone. */
export function PressableText({ role, ...props }: TextProps) {
  const onKeyDown = clickOnKey;
  if (role !== 'button') return <Text role={role} {...props} {...{ onKeyDown }} />;
  return <Text ref={becomeButton} {...props} {...{ onKeyDown, tabIndex: 0 }} />;
}

/** By its role alone. The element of that name would let the comma after a word begin the next line. */
function becomeButton(text: ComponentRef<typeof Text> | null) {
  (text as unknown as HTMLElement | null)?.setAttribute('role', 'button');
}

function clickOnKey(event: KeyboardEvent<HTMLElement>) {
  const isButton = event.currentTarget.role === 'button';
  if (event.key !== 'Enter' && !(isButton && event.key === ' ')) return;
  event.preventDefault();
  event.stopPropagation();
  event.currentTarget.click();
}
