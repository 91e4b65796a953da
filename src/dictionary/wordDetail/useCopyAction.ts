import { useEffect, useState } from 'react';

import { setClipboardString } from '@/platform/clipboard';

const MARK_SHOWN_MS = 1_200;

/** Copies the text, and tells for a moment that it did. */
export function useCopyAction(text: string): { isCopied: boolean; copy: () => void } {
  const [isCopied, setIsCopied] = useState(false);

  useEffect(() => {
    if (!isCopied) return;
    const timer = setTimeout(() => setIsCopied(false), MARK_SHOWN_MS);
    return () => clearTimeout(timer);
  }, [isCopied]);

  return {
    isCopied,
    // A clipboard that refuses leaves the mark off.
    copy: () =>
      void setClipboardString(text).then(
        () => setIsCopied(true),
        () => {},
      ),
  };
}
