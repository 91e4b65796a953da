import { useEffect, useState } from 'react';

import type { LessonSizePreference } from '@/storage/lessonSize';

/**
 * How much a lesson holds, as the learner chose it for this content. Undefined until the device has told. Another
 * content needs a view with another key.
 */
export function useLessonSize(preference: LessonSizePreference, userId: string, contentId: string) {
  // With whose it is: after a start, the screen is there before the learner is known.
  const [known, setKnown] = useState<{ userId: string; size: number }>();

  useEffect(() => {
    let isWanted = true;
    // Where it can't be read, the usual size will do.
    const reading = preference.read({ userId, contentId }).catch(() => preference.usual);
    void reading.then(
      (size) => isWanted && setKnown((chosen) => (chosen?.userId === userId ? chosen : { userId, size })),
    );
    return () => void (isWanted = false);
  }, [preference, userId, contentId]);

  function saveSize(chosen: number) {
    setKnown({ userId, size: chosen });
    // Where it can't be kept, it holds while the screen is open.
    preference.save({ userId, contentId }, chosen).catch(() => {});
  }
  return [known?.userId === userId ? known.size : undefined, saveSize] as const;
}
