import { useState } from 'react';

import type { FollowReadingTarget } from '../followReading/followReadingRecords';

/** The sheet keeps the sentence that it was opened for, also while it slides away. */
export function useFollowReading() {
  const [isOpen, setIsOpen] = useState(false);
  const [pinnedTarget, setPinnedTarget] = useState<FollowReadingTarget | null>(null);
  return {
    isOpen,
    pinnedTarget,
    open(target: FollowReadingTarget) {
      setPinnedTarget(target);
      setIsOpen(true);
    },
    close: () => setIsOpen(false),
  };
}
