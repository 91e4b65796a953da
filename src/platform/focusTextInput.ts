import type { FocusTextInput } from './focusTextInput.types';

export const focusTextInput: FocusTextInput = (input) => input.focus();
