import { useEffect, useRef } from 'react';

import type { VocabStudyItem } from '../../vocabRecords';
import type { Lesson } from '../useLesson';

/** A word is learned once its card has been seen: tells the server of each one, once a visit. */
export function useViewedMark({ address, learning }: Lesson, word: VocabStudyItem | undefined): void {
  const reported = useRef(new Set<string>());

  useEffect(() => {
    if (!word || word.learned) return;
    // The same at every visit, so that the server counts the word once.
    const sourceType = address.source.sourceType || 'wordCollection';
    const key = `flashcard-viewed:${sourceType}:${word.collectionId}:${word.collectionItemId}`;
    if (reported.current.has(key)) return;
    reported.current.add(key);
    learning.mark(word, key);
  });
}
