import { getFlashcardSizes, resolveFlashcardRelease } from './flashcardMotion';

const { decisionThreshold } = getFlashcardSizes({ width: 390, height: 844 });

test.each([
  { movement: 'a quick flick', translationX: 40, velocityX: 600, hasPrevious: true, leaves: 'right' },
  { movement: 'a slow short drag', translationX: 90, velocityX: 0, hasPrevious: true, leaves: undefined },
  {
    movement: 'a drag that turns back',
    translationX: 120,
    velocityX: -600,
    hasPrevious: true,
    leaves: undefined,
  },
  { movement: 'a throw to the left', translationX: -40, velocityX: -600, hasPrevious: true, leaves: 'left' },
  {
    movement: 'the same on the first card',
    translationX: -40,
    velocityX: -600,
    hasPrevious: false,
    leaves: undefined,
  },
])('after $movement the card leaves to: $leaves', ({ hasPrevious, leaves, ...release }) => {
  expect(resolveFlashcardRelease(release, { decisionThreshold, hasPrevious })).toBe(leaves);
});
