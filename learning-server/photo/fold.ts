import { stripRussianStressMarks } from '../../src/contracts';

/** A text without punctuation, blanks, stress marks and capitals: by this, one that people know is found again. */
export function fold(text: string): string {
  return stripRussianStressMarks(text)
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]/gu, '');
}
