import PhoneOff from 'lucide-react-native/icons/phone-off';
import Power from 'lucide-react-native/icons/power';
import { type ReactNode, useEffect } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors, controlSizes, pressedLooks, radii, shadows, spacing, typography } from '@/ui/designTokens';
import { EdgeFade } from '@/ui/EdgeFade';
import { Icon } from '@/ui/Icon';

const CAPSULE_HEIGHT = 72;
const DOCK_SIZE = 112;
const START_SIZE = 78;
/** How far the ring around the microphone stands out above and below. */
const OVERHANG = (DOCK_SIZE - CAPSULE_HEIGHT) / 2;
const NOTICE_GAP = OVERHANG + spacing.group;
const NOTICE_ROOM = controlSizes.primary + NOTICE_GAP;
const WAVE_HEIGHTS = [12, 22, 32, 22, 12];

type ControlCapsuleProps = {
  isCalling: boolean;
  /** Left out while nothing can begin yet. */
  onStart?: () => void;
  onEnd?: () => void;
  /** Stands over it. */
  notice?: ReactNode;
  /** The microphone. */
  children?: ReactNode;
};

/** At the lower edge: begins a call, takes its turns and ends it. */
export function ControlCapsule({ isCalling, onStart, onEnd, notice, children }: ControlCapsuleProps) {
  const { bottom } = useSafeAreaInsets();
  const calling = useSharedValue(isCalling ? 1 : 0);
  useEffect(() => {
    calling.set(withTiming(isCalling ? 1 : 0, { duration: 280, easing: Easing.out(Easing.cubic) }));
  }, [isCalling, calling]);
  const microphoneLook = useAnimatedStyle(() => ({
    opacity: calling.get(),
    transform: [{ scale: 0.72 + 0.28 * calling.get() }],
  }));
  const startLook = useAnimatedStyle(() => ({
    opacity: 1 - calling.get(),
    transform: [{ scale: 1 - 0.28 * calling.get() }],
  }));

  return (
    <>
      <EdgeFade edge="bottom" height={bottom + OVERHANG + CAPSULE_HEIGHT + (notice ? NOTICE_ROOM : 0)} />
      <View style={[styles.layer, { bottom: Math.max(bottom + spacing.inline, OVERHANG) }]}>
        {notice && <View style={styles.notice}>{notice}</View>}
        <View style={styles.capsule}>
          <View style={[styles.half, styles.leftHalf]}>
            <Waveform />
          </View>
          <View style={styles.dock}>
            <Animated.View
              aria-hidden={!isCalling}
              style={[microphoneLook, isCalling ? styles.onTop : styles.untouchable]}
            >
              {children}
            </Animated.View>
            <Animated.View
              aria-hidden={isCalling}
              style={[styles.start, startLook, isCalling ? styles.untouchable : styles.onTop]}
            >
              <StartButton disabled={isCalling || !onStart} onPress={onStart} />
            </Animated.View>
          </View>
          <View style={styles.half}>
            <Waveform />
            <EndButton disabled={!isCalling} onPress={onEnd} />
          </View>
        </View>
      </View>
    </>
  );
}

type ButtonProps = { disabled: boolean; onPress?: () => void };

function StartButton({ disabled, onPress }: ButtonProps) {
  return (
    <Pressable
      role="button"
      aria-label="开始情景对话"
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.startButton,
        disabled && styles.disabled,
        pressed && !disabled && styles.pressed,
      ]}
    >
      <Icon glyph={Power} size={26} color={colors.greenQuiet} />
      <Text maxFontSizeMultiplier={1.3} style={styles.startLabel}>
        开始
      </Text>
    </Pressable>
  );
}

function EndButton({ disabled, onPress }: ButtonProps) {
  return (
    <Pressable
      role="button"
      aria-label="挂断情景对话会话"
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.endButton,
        disabled && styles.disabled,
        pressed && !disabled && styles.pressed,
      ]}
    >
      <Icon glyph={PhoneOff} size={18} color={colors.danger} />
      <Text maxFontSizeMultiplier={1.3} style={styles.endLabel}>
        挂断
      </Text>
    </Pressable>
  );
}

function Waveform() {
  return (
    <View style={styles.waveform}>
      {WAVE_HEIGHTS.map((height, place) => (
        <View key={place} style={[styles.bar, { height }]} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  layer: {
    position: 'absolute',
    right: 0,
    left: 0,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  capsule: {
    flexDirection: 'row',
    alignItems: 'center',
    width: '94%',
    maxWidth: 380,
    height: CAPSULE_HEIGHT,
    borderRadius: radii.full,
    backgroundColor: colors.foam,
    ...shadows.control,
  },
  notice: { alignItems: 'center', width: '94%', marginBottom: NOTICE_GAP },
  half: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  leftHalf: { justifyContent: 'flex-end' },
  dock: { alignItems: 'center', justifyContent: 'center', width: DOCK_SIZE, height: DOCK_SIZE },
  untouchable: { pointerEvents: 'none' },
  // In a browser, what lies in an untouchable view may still catch touches.
  onTop: { zIndex: 1 },
  start: { position: 'absolute', width: START_SIZE, height: START_SIZE },
  startButton: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: 'rgba(0,117,74,0.28)',
    borderRadius: radii.full,
    backgroundColor: '#f4fbf7',
    ...shadows.control,
  },
  startLabel: { ...typography.body, fontWeight: '700', color: colors.greenQuiet },
  endButton: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    height: controlSizes.primary,
    marginRight: spacing.card,
    borderRadius: radii.full,
  },
  endLabel: { ...typography.label, fontWeight: '700', color: colors.espresso },
  disabled: { opacity: 0.52 },
  pressed: pressedLooks.shrunk,
  waveform: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
    width: 24,
    pointerEvents: 'none',
  },
  bar: { width: 3, borderRadius: radii.full, backgroundColor: 'rgba(0,117,74,0.16)' },
});
