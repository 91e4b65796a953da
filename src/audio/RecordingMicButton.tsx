import Mic from 'lucide-react-native/icons/mic';
import PhoneOff from 'lucide-react-native/icons/phone-off';
import Power from 'lucide-react-native/icons/power';
import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View, type ViewProps, type ViewStyle } from 'react-native';
import Animated, {
  Easing,
  interpolate,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';
import { colors, radii, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { ProgressRing } from '@/ui/ProgressRing';
import {
  createRecordingDragCancelController,
  type RecordingDragCancelController,
  type RecordingReleaseIntent,
} from './recordingDragCancel';
import { RecordingWater } from './RecordingWater';
import { VoiceLevelBars } from './VoiceLevelBars';

type RecordingMicButtonProps = RecordingGestureOptions & {
  accessibilityLabel: string;
  /** Under the button. */
  label?: string;
  status?: 'idle' | 'recording' | 'sending';
  /** How it looks while recording: level bars and a countdown, or rising water under a hang-up icon. */
  recordingVariant?: 'default' | 'call';
  /** From 0 to 1, like `progress`, which says how much of the time limit is used. */
  voiceLevel?: number | null;
  progress?: number;
  maxRecordingMs?: number;
  remainingMs?: number;
  /** Of the button while it doesn't record. */
  buttonTone?: string;
  waveformTone?: string;
};

type RecordingGestureOptions = {
  disabled?: boolean;
  onPressIn?: () => void;
  /** Once for each `onPressIn`, unless `onReleaseIntent` is told in its place. */
  onRelease?: () => void;
  /** A finger that goes up withdraws the recording, and so does a system that takes the touch away. */
  dragToCancel?: boolean;
  onReleaseIntent?: (intent: RecordingReleaseIntent) => void;
  /** Whether letting go now would withdraw it. */
  onCancelIntentChange?: (isCancelling: boolean) => void;
};

const SILENT_LEVEL = 0.12;
const BAR_WEIGHTS = [0.36, 0.72, 0.48, 0.88, 0.6, 1, 0.54, 0.82, 0.42];

/** A microphone that is held while the learner speaks. The screen records; this shows it. */
export function RecordingMicButton({
  accessibilityLabel,
  label,
  status = 'idle',
  recordingVariant = 'default',
  voiceLevel = null,
  progress = 0,
  maxRecordingMs = 0,
  remainingMs,
  buttonTone = colors.greenQuiet,
  waveformTone = 'rgba(239,247,244,0.94)',
  ...options
}: RecordingMicButtonProps) {
  const isRecording = status === 'recording';
  const isCall = recordingVariant === 'call';
  const { isHeld, gesture } = useHoldGesture(isRecording, options);
  const level = useVoiceLevel(isRecording ? (voiceLevel ?? SILENT_LEVEL) : 0);
  const used = Math.min(Math.max(0, progress), 1);

  return (
    <View style={styles.column}>
      <View
        accessible
        role="button"
        aria-label={accessibilityLabel}
        aria-disabled={options.disabled}
        aria-busy={status === 'sending'}
        {...gesture}
        style={[styles.area, UNSCROLLABLE, options.disabled && styles.disabled]}
      >
        {isRecording && <Ripple isCall={isCall} />}
        {isRecording && <LimitRing progress={used} isCall={isCall} />}
        <View
          style={[
            styles.button,
            { backgroundColor: isRecording ? colors.danger : buttonTone },
            isHeld && styles.held,
          ]}
        >
          {isRecording && isCall && (
            <View style={styles.glass}>
              <RecordingWater level={level} />
            </View>
          )}
          {isRecording && !isCall && (
            <View style={styles.bars}>
              <VoiceLevelBars
                level={level}
                weights={BAR_WEIGHTS}
                restHeight={3}
                voiceHeight={{ foot: 8, rise: 19 }}
                barWidth={3}
                color={waveformTone}
              />
            </View>
          )}
          <View>
            <Face status={status} isCall={isCall} />
          </View>
        </View>
        {isRecording && !isCall && (
          <Text style={styles.countdown}>
            {`${Math.max(0, Math.ceil((remainingMs ?? maxRecordingMs * (1 - used)) / 1000))}s`}
          </Text>
        )}
      </View>
      {label && <Text style={styles.label}>{label}</Text>}
    </View>
  );
}

function Face({ status, isCall }: { status: RecordingMicButtonProps['status']; isCall: boolean }) {
  if (status === 'sending') return <ActivityIndicator size="large" color={colors.foam} />;
  if (status !== 'recording') return <Icon glyph={Mic} size={31} color={colors.foam} />;
  if (isCall) return <Icon glyph={PhoneOff} size={30} color={colors.danger} />;
  return <Icon glyph={Power} size={29} color={colors.foam} />;
}

/**
 * One press in and one release for each hold. React Native's own buttons let a scrolling list take the touch,
 * and lose it when the finger slides off.
 */
function useHoldGesture(isRecording: boolean, options: RecordingGestureOptions) {
  const { disabled = false, dragToCancel = false, onPressIn, onRelease, onReleaseIntent } = options;
  const [isHeld, setIsHeld] = useState(false);
  const drag = useRef<RecordingDragCancelController>(null);

  const begin = (y: number) => {
    const { onCancelIntentChange } = options;
    drag.current = createRecordingDragCancelController({ enabled: dragToCancel, onCancelIntentChange });
    drag.current.start(y);
    setIsHeld(true);
    onPressIn?.();
    return true; // No scroll view takes the touch.
  };
  const finish = (intent: RecordingReleaseIntent) => {
    setIsHeld(false);
    if (dragToCancel && onReleaseIntent) onReleaseIntent(intent);
    else if (intent === 'send') onRelease?.();
  };
  const giveUp = () => {
    drag.current?.reset();
    finish(dragToCancel ? 'cancel' : 'send');
  };
  /** Who uses a screen reader or a keyboard can't hold: one press to speak, another to send. */
  const toggle = () => {
    if (isRecording) finish('send');
    else if (!disabled) onPressIn?.();
  };

  const gesture: ViewProps = {
    onStartShouldSetResponderCapture: () => !disabled,
    onResponderTerminationRequest: () => false,
    onResponderGrant: ({ nativeEvent }) => begin(nativeEvent.pageY),
    onResponderMove: ({ nativeEvent }) => drag.current?.move(nativeEvent.pageY),
    onResponderRelease: () => finish(drag.current?.release() ?? 'send'),
    onResponderTerminate: giveUp,
    accessibilityActions: [{ name: 'activate' }],
    onAccessibilityAction: toggle,
  };
  return { isHeld, gesture: { ...gesture, ...inBrowser(toggle) } };
}

/** Phones know nothing of these. */
function inBrowser(toggle: () => void) {
  return {
    // Only a press without a pointer.
    onClick: (event: { detail?: number }) => event.detail === 0 && toggle(),
    onContextMenu: (event: Event) => event.preventDefault(),
    // A browser follows a touch with a mouse's press, even when the touch ended in a question for permission.
    onTouchEnd: (event: { cancelable?: boolean; preventDefault: () => void }) => {
      if (event.cancelable) event.preventDefault();
    },
  };
}

function useVoiceLevel(voiceLevel: number): SharedValue<number> {
  const level = useSharedValue(0);
  useEffect(() => {
    level.set(withTiming(voiceLevel, { duration: 120, easing: Easing.out(Easing.cubic) }));
  }, [voiceLevel, level]);
  return level;
}

/** A circle that grows out from behind the button and fades. */
function Ripple({ isCall }: { isCall: boolean }) {
  const cycle = useSharedValue(0);
  useEffect(() => {
    cycle.set(withRepeat(withTiming(1, { duration: 1_800, easing: Easing.out(Easing.quad) }), -1));
  }, [cycle]);
  const growing = useAnimatedStyle(() => ({
    opacity: interpolate(cycle.get(), [0, 0.82, 1], [0.3, 0.06, 0]),
    transform: [{ scale: 1 + 0.38 * cycle.get() }],
  }));
  return <Animated.View style={[styles.ripple, isCall && styles.callRipple, growing]} />;
}

/** Fills up as the time limit comes near. */
function LimitRing({ progress, isCall }: { progress: number; isCall: boolean }) {
  return (
    <ProgressRing
      size={104}
      strokeWidth={3}
      progress={progress}
      color={colors.danger}
      trackColor={isCall ? 'rgba(255,255,255,0.64)' : 'rgba(159,52,46,0.24)'}
    />
  );
}

/** In a browser, the page must neither scroll nor select text under the finger. */
const UNSCROLLABLE = { touchAction: 'none', userSelect: 'none' } as ViewStyle;

const AREA_SIZE = 112;
const BUTTON_SIZE = 78;

const styles = StyleSheet.create({
  column: { alignItems: 'center' },
  area: { alignItems: 'center', justifyContent: 'center', width: AREA_SIZE, height: AREA_SIZE },
  disabled: { opacity: 0.42 },
  ripple: {
    position: 'absolute',
    width: 92,
    height: 92,
    borderRadius: radii.full,
    borderWidth: 2,
    borderColor: 'rgba(159,52,46,0.34)',
  },
  callRipple: { borderWidth: 1, borderColor: 'rgba(255,255,255,0.72)', backgroundColor: colors.cream },
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    width: BUTTON_SIZE,
    height: BUTTON_SIZE,
    overflow: 'hidden',
    borderRadius: radii.full,
    // In a browser, a touch that began on the icon would never end once another icon has taken its place.
    pointerEvents: 'none',
  },
  held: { transform: [{ scale: 0.96 }] },
  glass: {
    ...StyleSheet.absoluteFill,
    borderRadius: radii.full,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.72)',
    backgroundColor: 'rgba(255,255,255,0.76)',
  },
  bars: { ...StyleSheet.absoluteFill, justifyContent: 'center', opacity: 0.26 },
  countdown: {
    position: 'absolute',
    bottom: 0,
    fontSize: 12,
    lineHeight: 16,
    fontWeight: '900',
    color: colors.greenHouse,
  },
  label: { ...typography.label, fontWeight: '700', color: colors.greenHouse },
});
