import { STUDY_COLUMN_WIDTH } from '../studyColumn';
import type { FlashcardSwipeDirection } from './flashcardPlace';

/** How large a card is, and how far it moves. In points. */
export function getFlashcardSizes(window: { width: number; height: number }) {
  const baseWidth = Math.max(320, window.width);
  const cardWidth = Math.min(baseWidth - 32, STUDY_COLUMN_WIDTH);
  return {
    cardWidth,
    cardHeight: Math.min(480, Math.max(330, window.height * 0.49)),
    /** A card that leaves flies this far aside and drops this far. */
    exitX: baseWidth + cardWidth,
    exitY: Math.max(130, window.height * 0.18),
    /** A card let go beyond it, by place or by speed, leaves. */
    decisionThreshold: cardWidth * 0.28,
  };
}

/** Where the card would come to rest if it went on for so long at its last speed. */
const PROJECTION_SECONDS = 0.16;

/** Which way a card leaves that the finger lets go; none if it comes back. */
export function resolveFlashcardRelease(
  { translationX, velocityX }: { translationX: number; velocityX: number },
  { decisionThreshold, hasPrevious }: { decisionThreshold: number; hasPrevious: boolean },
): FlashcardSwipeDirection | undefined {
  'worklet';
  const projectedX = translationX + velocityX * PROJECTION_SECONDS;
  if (projectedX <= -decisionThreshold && hasPrevious) return 'left';
  return projectedX >= decisionThreshold ? 'right' : undefined;
}
