/** A browser moves the page out of its keyboard's way. */
export { Fragment as KeyboardProvider } from 'react';
export const useKeyboardHeight = () => 0;
