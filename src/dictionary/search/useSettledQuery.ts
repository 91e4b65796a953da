import { useEffect, useState } from 'react';
import { scheduleDictionarySearchQuery } from './scheduleDictionarySearchQuery';

/** The text as it was when the learner last paused. A cleared field is empty at once. */
export function useSettledQuery(text: string): string {
  const [settled, setSettled] = useState(text);
  useEffect(() => scheduleDictionarySearchQuery(text, setSettled), [text]);
  return text.trim() === '' ? '' : settled;
}
