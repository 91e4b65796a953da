import { useEffect, useRef } from 'react';

import type { VocabStudyItem } from '../../vocabRecords';
import type { Lesson } from '../useLesson';

/** A word is learned once its card has been seen: tells the server of each one, and again only of what failed. */
export function useViewedMark({ address, learning }: Lesson, word: VocabStudyItem | undefined): void {
  const reported = useRef(new Set<string>());
  const { failure, isPending, mark } = learning;
  const failedKey = failure?.idempotencyKey;

  useEffect(() => {
    if (failedKey) reported.current.delete(failedKey);
  }, [failedKey]);

  useEffect(() => {
    if (!word || word.learned || isPending) return;
    // The same at every visit, so that the server counts the word once.
    const sourceType = address.source.sourceType || 'wordCollection';
    const key = `flashcard-viewed:${sourceType}:${word.collectionId}:${word.collectionItemId}`;
    if (key === failedKey || reported.current.has(key)) return;
    reported.current.add(key);
    mark(word, key);
  });
}
