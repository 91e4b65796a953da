import { useEffect, useState } from 'react';
import { setClipboardString } from '@/platform/clipboard';

/** Copies a text, and tells for a moment that it is copied: time for a check mark in place of a message. */
export function useCopiedMark(text: string, shownMs = 1_600): { isCopied: boolean; copy: () => void } {
  const [isCopied, setIsCopied] = useState(false);

  useEffect(() => {
    if (!isCopied) return;
    const timer = setTimeout(() => setIsCopied(false), shownMs);
    return () => clearTimeout(timer);
  }, [isCopied, shownMs]);

  const copy = () => {
    // A refused clipboard changes nothing: the mark that would confirm the copy stays away.
    setClipboardString(text).then(
      () => setIsCopied(true),
      () => {},
    );
  };
  return { isCopied, copy };
}
