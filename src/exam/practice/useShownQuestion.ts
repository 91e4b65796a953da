import { useState } from 'react';

import { spacing } from '@/ui/designTokens';
import { createQuestionPlaces, toGapKey } from './questionPlaces';

/** Below the upper edge: the sentence of an opened gap stays in sight. */
const CLOZE_BLANK_SCROLL_OFFSET = 96;

/**
 * Leads the learner to a question: scrolls it into sight, and opens the options of a gap. `wantedQuestionId` is the one
 * that the learner came for.
 */
export function useShownQuestion(hasOptionsInText: boolean, wantedQuestionId: string | undefined) {
  const findPlace = (questionId: string) =>
    hasOptionsInText
      ? { key: toGapKey(questionId), distance: CLOZE_BLANK_SCROLL_OFFSET }
      : { key: questionId, distance: spacing.card };
  const [places] = useState(() =>
    createQuestionPlaces(wantedQuestionId ? findPlace(wantedQuestionId) : undefined),
  );
  const [openGapId, setOpenGapId] = useState(hasOptionsInText ? wantedQuestionId : undefined);

  return {
    places,
    /** The question whose options are offered. */
    openGapId,
    closeGap: () => setOpenGapId(undefined),
    show(questionId: string) {
      places.scrollTo(findPlace(questionId));
      if (hasOptionsInText) setOpenGapId(questionId);
    },
  };
}
