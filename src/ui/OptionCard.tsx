import Check from 'lucide-react-native/icons/check';
import X from 'lucide-react-native/icons/x';
import { useEffect } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { describeSelection } from './describeSelection';
import { colors, radii, shadows, spacing, typography } from './designTokens';
import { Icon } from './Icon';

type OptionCardProps = {
  /** The letter in front. */
  optionKey: string;
  primaryText: string;
  /** The same in the other language, once the answer is given. */
  secondaryText?: string | null;
  isSelected: boolean;
  /** "incorrect" is shown on the selected option only. */
  feedback: 'neutral' | 'correct' | 'incorrect';
  disabled: boolean;
  /** Texts end after two lines. */
  isCut?: boolean;
  isCompact?: boolean;
  onPress: () => void;
};

const TINT_MS = 300;

/** One of the answers that a question offers. */
export function OptionCard({
  optionKey,
  primaryText,
  secondaryText,
  isSelected,
  feedback,
  disabled,
  isCut = false,
  isCompact = false,
  onPress,
}: OptionCardProps) {
  const isRight = feedback === 'correct';
  const isWrong = feedback === 'incorrect' && isSelected;
  const isChosen = isSelected && !isRight && !isWrong;
  const color = isRight ? colors.greenQuiet : isWrong ? colors.danger : colors.greenHouse;
  const isBadgeFilled = isRight || isSelected;
  const badgeColor = isWrong ? colors.danger : colors.greenQuiet;
  const numberOfLines = isCut ? 2 : undefined;

  return (
    <Pressable
      role="button"
      {...describeSelection(isSelected)}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.card,
        { minHeight: isCompact ? 52 : 56 },
        isChosen && styles.selected,
        pressed && styles.pressed,
      ]}
    >
      <Tint isShown={isRight || isWrong} color={isWrong ? colors.dangerMist : '#e4f4ec'} />
      <View
        style={[
          styles.badge,
          isCompact && styles.compactBadge,
          isBadgeFilled && { backgroundColor: badgeColor },
        ]}
      >
        <Text maxFontSizeMultiplier={1.3} style={[styles.key, isBadgeFilled && styles.keyOnFill]}>
          {optionKey}
        </Text>
      </View>
      <View style={styles.texts}>
        <Text
          numberOfLines={numberOfLines}
          style={[styles.primary, isCompact && styles.compactPrimary, { color }]}
        >
          {primaryText}
        </Text>
        {secondaryText ? (
          <Text numberOfLines={numberOfLines} style={styles.secondary}>
            {secondaryText}
          </Text>
        ) : null}
      </View>
      {(isRight || isWrong) && <Mark isRight={isRight} />}
      {isChosen && (
        <View style={styles.ring}>
          <View style={styles.ringCentre} />
        </View>
      )}
    </Pressable>
  );
}

function Mark({ isRight }: { isRight: boolean }) {
  const color = isRight ? colors.greenQuiet : colors.danger;
  return (
    <View style={styles.mark}>
      <Text style={[styles.markText, { color }]}>{isRight ? '正确答案' : '回答错误'}</Text>
      <Icon glyph={isRight ? Check : X} size={18} color={color} strokeWidth={2.5} />
    </View>
  );
}

/** The colour of the result comes over the card, and goes again. */
function Tint({ isShown, color }: { isShown: boolean; color: string }) {
  const opacity = useSharedValue(isShown ? 1 : 0);
  useEffect(() => {
    opacity.set(withTiming(isShown ? 1 : 0, { duration: TINT_MS }));
  }, [isShown, opacity]);
  const fading = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return <Animated.View style={[styles.tint, { backgroundColor: color }, fading]} />;
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    paddingHorizontal: spacing.card,
    paddingVertical: spacing.group,
    backgroundColor: colors.foam,
    borderColor: 'rgba(30,57,50,0.08)',
    borderRadius: radii.card,
    borderWidth: 1.5,
    ...shadows.card,
  },
  selected: { borderColor: colors.greenQuiet },
  pressed: { transform: [{ scale: 0.985 }] },
  // Over the border too.
  tint: { position: 'absolute', top: -1.5, right: -1.5, bottom: -1.5, left: -1.5, borderRadius: radii.card },
  badge: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 36,
    height: 36,
    backgroundColor: colors.greenMist,
    borderRadius: radii.full,
  },
  compactBadge: { width: 32, height: 32 },
  key: { ...typography.cardTitle, color: colors.greenHouse, fontWeight: '800' },
  keyOnFill: { color: colors.foam },
  texts: { flex: 1 },
  primary: { fontSize: 15, fontWeight: '600', lineHeight: 24 },
  compactPrimary: { lineHeight: 20 },
  secondary: { ...typography.label, color: colors.espressoSoft },
  mark: { flexDirection: 'row', alignItems: 'center', gap: spacing.inline },
  markText: { ...typography.meta, fontWeight: '700' },
  ring: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 20,
    height: 20,
    borderColor: colors.greenQuiet,
    borderRadius: radii.full,
    borderWidth: 2,
  },
  ringCentre: { width: 10, height: 10, backgroundColor: colors.greenQuiet, borderRadius: radii.full },
});
