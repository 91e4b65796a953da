import { normalizeRussianLookupText } from '@/contracts';
import type { ActiveReadingArticleWord } from '../spokenWord/findActiveReadingArticleWord';

/** What tells the spoken word from all others. */
export type SpokenReadingWord = Pick<ActiveReadingArticleWord, 'segmentIndex' | 'wordIndex' | 'text'>;

type HighlightInput = {
  activeSegmentIndex: number | undefined;
  activeWord: SpokenReadingWord | null | undefined;
  segmentIndex?: number;
  segmentWordIndex: number;
  tokenText: string;
};

/** Whether a word belongs to the segment being spoken, and whether it is the very word. */
export function resolveReadingTokenHighlight({
  activeSegmentIndex,
  activeWord,
  segmentIndex,
  segmentWordIndex,
  tokenText,
}: HighlightInput): { segmentActive: boolean; currentWordActive: boolean } {
  const segmentActive = segmentIndex !== undefined && segmentIndex === activeSegmentIndex;
  const isAtItsPlace =
    segmentActive && activeWord?.segmentIndex === segmentIndex && activeWord?.wordIndex === segmentWordIndex;
  return {
    segmentActive,
    // The speaker may have counted otherwise: a wrong word must not light.
    currentWordActive:
      isAtItsPlace &&
      normalizeRussianLookupText(tokenText) === normalizeRussianLookupText(activeWord?.text ?? ''),
  };
}
