import { useState } from 'react';

import { useAppRouter } from '@/platform/router';
import type { VocabStudyRoute } from '../studyRoutes';

type NextLessonOffer = {
  isFinished: boolean;
  /** None after the last lesson. */
  nextRoute: VocabStudyRoute | null;
  /** Something of this lesson isn't saved yet. */
  isUnsaved?: boolean;
  /** Something lies over the lesson. Once that is closed, a declined offer comes again. */
  isCovered?: boolean;
};

/** When to offer the next lesson; what it gives is for `VocabNextLessonPrompt`. */
export function useNextLessonOffer({ isFinished, nextRoute, isUnsaved, isCovered }: NextLessonOffer) {
  const router = useAppRouter();
  const [isDeclined, setIsDeclined] = useState(false);
  if (isDeclined && (!isFinished || isCovered)) setIsDeclined(false);

  const decline = () => setIsDeclined(true);
  return {
    visible: isFinished && nextRoute !== null && !isUnsaved && !isCovered && !isDeclined,
    onClose: decline,
    onNextLesson() {
      decline();
      if (nextRoute) router.replace(nextRoute);
    },
  };
}
