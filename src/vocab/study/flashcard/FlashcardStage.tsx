import { type ReactNode, type Ref, useImperativeHandle, useState } from 'react';
import { StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, {
  Easing,
  Extrapolation,
  interpolate,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withSpring,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { suppressMouseDragEffects } from '@/platform/suppressMouseDragEffects';
import { colors } from '@/ui/designTokens';
import { withholdInput } from '@/ui/layers/withholdInput';
import type { FlashcardSwipeDirection } from './flashcardPlace';
import { getFlashcardSizes, resolveFlashcardRelease } from './flashcardMotion';

const EXIT = { duration: 240, easing: Easing.out(Easing.cubic) };
const FLIP = { duration: 320, easing: Easing.out(Easing.cubic) };
/** The library's own mass swings too far. */
const RETURN = { mass: 1, damping: 18, stiffness: 180 };

const MAX_TILT_DEGREES = 18;
/** Else a browser paints a moving card anew for each frame. Phones don't know the property. */
const OWN_LAYER = { willChange: 'transform, opacity' } as ViewStyle;

export type FlashcardSide = 'front' | 'back';

export type FlashcardFaceProps = {
  /** The card takes no presses: it moves, or the screen has locked it. */
  isBusy: boolean;
  onFlip: () => void;
};

/** For buttons that stand elsewhere. They do nothing while the card is busy. */
export type FlashcardMoves = { flip: () => void; leave: (direction: FlashcardSwipeDirection) => void };

type FlashcardStageProps = {
  ref: Ref<FlashcardMoves>;
  /** The card neither turns nor moves. */
  isLocked: boolean;
  renderFront: (face: FlashcardFaceProps) => ReactNode;
  renderBack: (face: FlashcardFaceProps) => ReactNode;
  /** What comes up behind a card that is dragged to the left or to the right. Without `previous` it can't leave there. */
  previous?: ReactNode;
  next?: ReactNode;
  onFlip: (side: FlashcardSide) => void;
  /** The card has left. */
  onSwipe: (direction: FlashcardSwipeDirection) => void;
};

/**
 * A card with two faces that is turned over and dragged aside. Give each card its own `key`: then it comes up in the
 * middle, with its front. While the finger moves, nothing is drawn anew: all of it runs on the UI thread.
 */
export function FlashcardStage({
  ref,
  isLocked,
  renderFront,
  renderBack,
  previous,
  next,
  onFlip,
  onSwipe,
}: FlashcardStageProps) {
  const { cardWidth, cardHeight, exitX, exitY, decisionThreshold } = getFlashcardSizes(useWindowDimensions());
  const size = { width: cardWidth, height: cardHeight };
  const x = useSharedValue(0);
  const y = useSharedValue(0);
  /** From 0, the front, to 1, the back. */
  const turn = useSharedValue(0);
  const [side, setSide] = useState<FlashcardSide>('front');
  const [isMoving, setIsMoving] = useState(false);
  const isBusy = isLocked || isMoving;
  const hasPrevious = previous !== undefined;

  function flyOut(direction: FlashcardSwipeDirection) {
    'worklet';
    scheduleOnRN(setIsMoving, true);
    y.set(withTiming(exitY, EXIT));
    x.set(
      withTiming(direction === 'left' ? -exitX : exitX, EXIT, (isOut) => {
        if (isOut) scheduleOnRN(onSwipe, direction);
        else scheduleOnRN(setIsMoving, false);
      }),
    );
  }

  const drag = Gesture.Pan()
    .enabled(!isBusy)
    .activeOffsetX([-12, 12])
    // A movement up or down scrolls what lies on the card.
    .failOffsetY([-18, 18])
    .onStart(() => scheduleOnRN(suppressMouseDragEffects))
    .onUpdate(({ translationX, translationY }) => {
      x.set(translationX);
      y.set(translationY * 0.24);
    })
    .onEnd((release, isReleased) => {
      const direction = isReleased && resolveFlashcardRelease(release, { decisionThreshold, hasPrevious });
      if (!direction) {
        x.set(withSpring(0, RETURN));
        y.set(withSpring(0, RETURN));
        return;
      }
      flyOut(direction);
    });

  function flip() {
    if (isBusy) return;
    const other = side === 'front' ? 'back' : 'front';
    onFlip(other);
    setSide(other);
    setIsMoving(true);
    turn.set(withTiming(other === 'back' ? 1 : 0, FLIP, () => scheduleOnRN(setIsMoving, false)));
  }

  useImperativeHandle(ref, () => ({
    flip,
    leave(direction) {
      if (!isBusy && (direction === 'right' || hasPrevious)) flyOut(direction);
    },
  }));

  const card = useAnimatedStyle(() => ({
    opacity: interpolate(Math.abs(x.get()), [0, cardWidth * 1.2], [1, 0.62], Extrapolation.CLAMP),
    transform: [
      { translateX: x.get() },
      { translateY: y.get() },
      {
        rotate: `${interpolate(x.get(), [-cardWidth, cardWidth], [-MAX_TILT_DEGREES, MAX_TILT_DEGREES], Extrapolation.CLAMP)}deg`,
      },
    ],
  }));
  const front = useAnimatedStyle(() => ({
    opacity: turn.get() <= 0.5 ? 1 : 0,
    transform: [{ perspective: 1200 }, { rotateY: `${turn.get() * 180}deg` }],
  }));
  const back = useAnimatedStyle(() => ({
    opacity: turn.get() > 0.5 ? 1 : 0,
    transform: [{ perspective: 1200 }, { rotateY: `${180 + turn.get() * 180}deg` }],
  }));
  const face = { isBusy, onFlip: flip };

  return (
    <View style={[styles.stage, size]}>
      {hasPrevious && (
        <Neighbour x={x} fullAtX={-decisionThreshold}>
          {previous}
        </Neighbour>
      )}
      {next !== undefined && (
        <Neighbour x={x} fullAtX={decisionThreshold}>
          {next}
        </Neighbour>
      )}
      <GestureDetector gesture={drag} touchAction="pan-y">
        <Animated.View style={[size, OWN_LAYER, card]}>
          <Animated.View {...getReach(side === 'front')} style={[styles.face, front]}>
            {renderFront(face)}
          </Animated.View>
          <Animated.View {...getReach(side === 'back')} style={[styles.face, back]}>
            {renderBack(face)}
          </Animated.View>
        </Animated.View>
      </GestureDetector>
    </View>
  );
}

type NeighbourProps = { x: SharedValue<number>; fullAtX: number; children: ReactNode };

/** A card that comes up behind the one that is dragged. At rest it can't be seen. */
function Neighbour({ x, fullAtX, children }: NeighbourProps) {
  const emerging = useAnimatedStyle(() => {
    const progress = interpolate(x.get() / fullAtX, [0, 1], [0, 1], Extrapolation.CLAMP);
    return { opacity: 0.82 * progress, transform: [{ scale: 0.94 + 0.045 * progress }] };
  });
  return (
    <Animated.View {...getReach(false)} style={[styles.neighbour, OWN_LAYER, emerging]}>
      {children}
    </Animated.View>
  );
}

/** Takes touch, keyboard and screen reader from the face that can't be seen. */
function getReach(isShown: boolean) {
  return { ...withholdInput(!isShown), pointerEvents: isShown ? 'auto' : 'none' } as const;
}

const CARD_RADIUS = 24;

const styles = StyleSheet.create({
  stage: { alignSelf: 'center' },
  face: {
    ...StyleSheet.absoluteFill,
    overflow: 'hidden',
    borderRadius: CARD_RADIUS,
    backgroundColor: colors.foam,
  },
  neighbour: {
    ...StyleSheet.absoluteFill,
    overflow: 'hidden',
    borderRadius: CARD_RADIUS,
    backgroundColor: colors.foam,
  },
});
