import { useEffect, useState } from 'react';
import { setClipboardString } from '@/platform/clipboard';

const COPIED_MARK_MS = 1_600;

/** Copies a text, and tells for a moment that it is copied: time for a check mark in place of a message. */
export function useCopiedMark(text: string): { isCopied: boolean; copy: () => void } {
  const [isCopied, setIsCopied] = useState(false);

  useEffect(() => {
    if (!isCopied) return;
    const timer = setTimeout(() => setIsCopied(false), COPIED_MARK_MS);
    return () => clearTimeout(timer);
  }, [isCopied]);

  const copy = () => {
    // A refused clipboard changes nothing: the mark that would confirm the copy stays away.
    setClipboardString(text).then(
      () => setIsCopied(true),
      () => {},
    );
  };
  return { isCopied, copy };
}
