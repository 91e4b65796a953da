/*
 * Draws the bar below a study screen, with the button that moves on and, when onReset is given, a
 * reset button before it. Both are a BarButton, which takes its look from isPrimary, disabled and
 * whether it is pressed. The bar holds no state: the parent decides when the next button is
 * disabled and what a press does.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { colors, pressedLooks, radii, shadows, spacing, typography } from '@/ui/designTokens';
import { STUDY_COLUMN_WIDTH } from './studyColumn';

type StudyBottomBarProps = {
  onNext: () => void;
  isNextDisabled?: boolean;
  onReset?: () => void;
};

/** The way on, always at hand below what is studied. */
export function StudyBottomBar({ onNext, isNextDisabled, onReset }: StudyBottomBarProps) {
  const { bottom } = useSafeAreaInsets();
  // The larger padding counts, not the sum: without an inset the buttons keep spacing.card below
  // them, and a larger inset replaces it.
  return (
    <View style={[styles.bar, { paddingBottom: Math.max(bottom, spacing.card) }]}>
      <View style={styles.buttons}>
        {onReset && <BarButton text="重置" label="重置拼写" onPress={onReset} />}
        <BarButton isPrimary text="下一个" disabled={isNextDisabled} onPress={onNext} />
      </View>
    </View>
  );
}

type BarButtonProps = {
  text: string;
  /**
   * Read out by screen readers in place of the shorter text on the button.
   */
  label?: string;
  isPrimary?: boolean;
  disabled?: boolean;
  onPress: () => void;
};

function BarButton({ text, label, isPrimary = false, disabled = false, onPress }: BarButtonProps) {
  // Later styles win, so their order matters: a disabled primary button takes the ceramic
  // background over the green one, and its label changes colour the same way.
  return (
    <Pressable
      role="button"
      aria-label={label}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        isPrimary && styles.primary,
        disabled && styles.disabled,
        pressed && styles.pressed,
      ]}
    >
      <Text style={[styles.label, isPrimary && styles.primaryLabel, disabled && styles.disabledLabel]}>
        {text}
      </Text>
    </Pressable>
  );
}

/**
 * flex: 1 on the buttons splits the row evenly between two, or gives a single one the full width,
 * up to STUDY_COLUMN_WIDTH.
 */
const styles = StyleSheet.create({
  bar: {
    paddingTop: spacing.card,
    paddingHorizontal: spacing.page,
    backgroundColor: colors.foam,
    ...shadows.control,
  },
  buttons: {
    flexDirection: 'row',
    alignSelf: 'center',
    gap: spacing.card,
    width: '100%',
    maxWidth: STUDY_COLUMN_WIDTH,
  },
  button: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: 48,
    backgroundColor: colors.greenMist,
    borderRadius: radii.full,
  },
  primary: { backgroundColor: colors.greenQuiet },
  disabled: { backgroundColor: colors.ceramic },
  pressed: pressedLooks.sunk,
  label: { ...typography.topBar, color: colors.greenHouse, fontWeight: '700' },
  primaryLabel: { color: colors.foam },
  disabledLabel: { color: colors.espressoSoft },
});
