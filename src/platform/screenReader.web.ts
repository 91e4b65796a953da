import type { UseScreenReader } from './screenReader.types';

/** Browsers keep it to themselves. There a screen reader moves the keyboard's focus, which views can follow. */
export const useScreenReader: UseScreenReader = () => false;
