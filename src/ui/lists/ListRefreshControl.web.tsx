import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import { type PropsWithChildren, useEffect, useEffectEvent, useRef, useState } from 'react';
import { ActivityIndicator, Pressable, type RefreshControlProps, StyleSheet, View } from 'react-native';

import { colors, radii, shadows } from '../designTokens';
import { Icon } from '../Icon';

const BADGE_SIZE = 40;
/** How far the badge comes out of the list's upper edge; pulled as far, it refreshes. */
const REST_PX = 56;
/** How long the wheel brings the badge out. */
const OFFER_MS = 3000;
/** A pause between two turns of the wheel. */
const TURN_PAUSE_MS = 200;
/** The badge follows the finger at half its speed, as if it were on a spring. */
const RESISTANCE = 0.5;

/**
 * React Native has no pull to refresh in a browser. Here a finger pulls a small badge out of the list's upper
 * edge; a mouse wheel turned against that edge, or the Tab key, brings it out as a button.
 *
 * React Native puts the list's scroll view inside this view.
 */
export function ListRefreshControl({
  refreshing,
  onRefresh,
  style,
  children,
}: PropsWithChildren<RefreshControlProps>) {
  const frame = useRef<View>(null);
  const [pullPx, setPullPx] = useState(0);
  const [isOffered, setIsOffered] = useState(false);

  const refresh = useEffectEvent(() => onRefresh?.());
  useEffect(() => {
    if (!frame.current) return;
    return followPulls(frame.current as unknown as HTMLElement, {
      onPull: setPullPx,
      onRelease: (pulledPx) => {
        setPullPx(0);
        if (pulledPx >= REST_PX) refresh();
      },
      onOffer: setIsOffered,
    });
  }, []);

  const outPx = refreshing || isOffered ? REST_PX : Math.min(pullPx, REST_PX);
  return (
    <View ref={frame} style={[styles.frame, style]}>
      {children}
      <View
        style={[
          styles.badge,
          pullPx === 0 && styles.gliding,
          { opacity: outPx / REST_PX, transform: [{ translateY: outPx }] },
          { pointerEvents: outPx === REST_PX ? 'auto' : 'none' },
        ]}
      >
        <Pressable
          role="button"
          aria-label="刷新"
          aria-busy={refreshing}
          disabled={refreshing}
          onFocus={() => setIsOffered(true)}
          onBlur={() => setIsOffered(false)}
          onPress={() => {
            setIsOffered(false);
            onRefresh?.();
          }}
          style={styles.button}
        >
          {refreshing ? (
            <ActivityIndicator size="small" color={colors.greenQuiet} />
          ) : (
            <Icon glyph={RefreshCw} size={18} color={colors.greenQuiet} />
          )}
        </Pressable>
      </View>
    </View>
  );
}

type PullListener = {
  onPull: (pulledPx: number) => void;
  onRelease: (pulledPx: number) => void;
  onOffer: (isOffered: boolean) => void;
};

/** Reports pulls against the upper edge of the scroll view inside the frame, until the result is called. */
function followPulls(frame: HTMLElement, { onPull, onRelease, onOffer }: PullListener): () => void {
  const scroller = frame.firstElementChild as HTMLElement;
  // The browser's own pull to refresh would load the whole application again.
  scroller.style.overscrollBehaviorY = 'contain';

  const listening = new AbortController();
  const options = { signal: listening.signal, passive: true };
  let startY: number | undefined;
  let pulledPx = 0;
  let turnBeganAtTop = false;
  let turnedAtMs = 0;
  let offerTimer: ReturnType<typeof setTimeout> | undefined;

  const followFinger = ({ touches: [finger] }: TouchEvent) => {
    if (!finger || scroller.scrollTop > 0) startY = undefined;
    else startY ??= finger.clientY;
    pulledPx = finger && startY !== undefined ? Math.max(0, finger.clientY - startY) * RESISTANCE : 0;
    onPull(pulledPx);
  };
  const letGo = () => {
    onRelease(pulledPx);
    startY = undefined;
    pulledPx = 0;
  };
  const followWheel = ({ deltaY, timeStamp }: WheelEvent) => {
    const isAtTop = scroller.scrollTop <= 0;
    // A turn that has scrolled the list up to its top ends there.
    if (timeStamp - turnedAtMs > TURN_PAUSE_MS) turnBeganAtTop = isAtTop;
    turnedAtMs = timeStamp;
    const isOffered = isAtTop && turnBeganAtTop && deltaY < 0;
    clearTimeout(offerTimer);
    if (isOffered) offerTimer = setTimeout(() => onOffer(false), OFFER_MS);
    onOffer(isOffered);
  };

  frame.addEventListener('touchstart', followFinger, options);
  frame.addEventListener('touchmove', followFinger, options);
  frame.addEventListener('touchend', letGo, options);
  frame.addEventListener('touchcancel', letGo, options);
  frame.addEventListener('wheel', followWheel, options);
  return () => {
    clearTimeout(offerTimer);
    listening.abort();
  };
}

const gliding = { transitionProperty: 'transform, opacity', transitionDuration: '200ms' };

const styles = StyleSheet.create({
  frame: { flex: 1, overflow: 'hidden' },
  badge: {
    position: 'absolute',
    top: -BADGE_SIZE,
    alignSelf: 'center',
    borderRadius: radii.full,
    backgroundColor: colors.foam,
    ...shadows.control,
  },
  // React Native's types don't know what only a browser can do.
  gliding: gliding as object,
  button: { width: BADGE_SIZE, height: BADGE_SIZE, alignItems: 'center', justifyContent: 'center' },
});
