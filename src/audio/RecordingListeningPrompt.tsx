/*
 * Draws a card that tells the learner the microphone is listening, with bars that follow the
 * voice. The parent passes the level as a prop; an effect eases it into a shared value, which
 * `VoiceLevelBars` gets, so the level glides between readings instead of jumping. `isCancelling`
 * touches only the hint about letting go, which is then hidden from the eye and from screen
 * readers.
 */
import { useEffect } from 'react';
import { StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { Easing, useSharedValue, withTiming } from 'react-native-reanimated';
import { colors, radii, shadows, spacing } from '@/ui/designTokens';
import { VoiceLevelBars } from './VoiceLevelBars';

/**
 * Stands in for a missing reading and is the starting level, so a prompt without readings rests
 * where it began. It also divides the two durations below.
 */
const QUIET_LEVEL = 0.08;
const WEIGHTS = [0.36, 0.58, 0.82, 0.5, 0.92, 0.66, 1, 0.74, 0.88, 0.54, 0.78, 0.46, 0.68];

type RecordingListeningPromptProps = {
  voiceLevel: number | null;
  /** Letting go now would send nothing. */
  isCancelling?: boolean;
};

/** Shown above the microphone while the learner speaks. */
export function RecordingListeningPrompt({
  voiceLevel,
  isCancelling = false,
}: RecordingListeningPromptProps) {
  const level = useSharedValue(QUIET_LEVEL);
  useEffect(() => {
    // Only null is replaced: a measured 0 stays 0, and 1.3 is cut to 1.
    const target = Math.min(Math.max(0, voiceLevel ?? QUIET_LEVEL), 1);
    // Quick to rise, slow to settle.
    const duration = target > QUIET_LEVEL ? 90 : 180;
    // The duration depends on the target, not on the direction: a fall from 0.9 to 0.3 takes 90
    // ms, and only a target of 0.08 or less takes 180. A new reading replaces the running
    // animation and goes on from the level reached.
    level.set(withTiming(target, { duration, easing: Easing.out(Easing.cubic) }));
  }, [voiceLevel, level]);

  return (
    <View role="status" aria-live="polite" style={[styles.card, FROSTED]}>
      <View style={styles.dots}>
        {[colors.greenSoft, colors.greenQuiet, colors.greenDeep].map((color) => (
          <View key={color} style={[styles.dot, { backgroundColor: color }]} />
        ))}
      </View>
      <Text style={styles.title}>正在听…</Text>
      <View style={styles.bars}>
        <VoiceLevelBars
          level={level}
          weights={WEIGHTS}
          restHeight={4}
          voiceHeight={{ foot: 12, rise: 32 }}
          barWidth={4}
          color={colors.greenQuiet}
        />
      </View>
      <View aria-hidden={isCancelling} style={[styles.hint, isCancelling && styles.withdrawn]}>
        <Text style={styles.hintText}>松开发送</Text>
      </View>
    </View>
  );
}

/** Phones don't know the property. */
const FROSTED = { backdropFilter: 'blur(17px)' } as ViewStyle;

/**
 * The card lets touches through to what lies under it. In `card`, `elevation` must stay after the
 * spread of `shadows.control`, which would otherwise overwrite it with any value of its own.
 */
const styles = StyleSheet.create({
  card: {
    alignItems: 'center',
    minWidth: 256,
    padding: spacing.major,
    borderRadius: radii.sheet,
    backgroundColor: 'rgba(255,255,255,0.78)',
    pointerEvents: 'none',
    ...shadows.control,
    // Android's shadow would be seen through the card.
    elevation: 0,
  },
  dots: { flexDirection: 'row', gap: 5 },
  dot: { width: 8, height: 8, borderRadius: radii.full },
  title: {
    marginTop: spacing.card,
    fontSize: 24,
    lineHeight: 32,
    fontWeight: '900',
    color: colors.greenHouse,
  },
  bars: { justifyContent: 'center', height: 52, marginTop: 22, marginBottom: 24 },
  hint: {
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: 44,
    paddingHorizontal: spacing.section,
    borderRadius: radii.full,
    backgroundColor: colors.greenHouse,
  },
  // It keeps its place: the card must not shrink under the finger.
  withdrawn: { opacity: 0 },
  hintText: { fontSize: 15, lineHeight: 21, fontWeight: '900', color: colors.foam },
});
