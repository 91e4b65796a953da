import { removeRussianAccents } from '@/contracts';

/** The plain spelling. Some sources write a stress as "^" before its vowel. */
export function removeStressMarks(text: string): string {
  return removeRussianAccents(text).replaceAll('^', '');
}

/** The text with every stress as an accent above its vowel. */
export function placeStressMarks(text: string): string {
  return text.replace(/\^(.)/gu, '$1\u0301');
}
