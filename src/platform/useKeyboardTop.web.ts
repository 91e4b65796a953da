/** A browser moves the page out of its keyboard's way. */
export const useKeyboardTop = () => undefined;
