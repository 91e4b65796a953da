import type { FocusTextInput } from './focusTextInput.types';

export const focusTextInput: FocusTextInput = (input) => {
  if (input.isFocused()) return; // Its caret is where the learner wants it.
  input.focus();
  // A browser puts the caret before a text that nobody has typed.
  const field = input as unknown as HTMLInputElement;
  field.setSelectionRange(field.value.length, field.value.length);
};
