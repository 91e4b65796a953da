import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';

import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { pageStyles } from '@/ui/pageStyles';
import type { ExamPaperWrongQuestion } from '../examPaperRecords';

type WrongQuestionRowProps = {
  question: ExamPaperWrongQuestion;
  /** A review of some question is about to begin; perhaps of this one. */
  disabled: boolean;
  isStarting: boolean;
  onPress: () => void;
};

export function WrongQuestionRow({ question, disabled, isStarting, onPress }: WrongQuestionRowProps) {
  const { prompt, paperTitle, includedQuestionCount, manuallyAdded, wrongCount } = question;
  const count = includedQuestionCount > 1 ? ` · ${includedQuestionCount} 个小题` : '';
  const mistakes = `错误 ${Math.max(0, wrongCount)} 次`;
  return (
    <Pressable
      role="button"
      aria-label={`${prompt}，${manuallyAdded ? '手动加入错题本' : mistakes}`}
      aria-busy={isStarting}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        pageStyles.row,
        styles.row,
        disabled && !isStarting && styles.disabled,
        pressed && styles.pressed,
      ]}
    >
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.prompt}>
          {prompt}
        </Text>
        <Text numberOfLines={1} style={styles.meta}>{`${paperTitle}${count}`}</Text>
      </View>
      {isStarting ? (
        <ActivityIndicator size="small" color={colors.greenQuiet} />
      ) : (
        <Text style={[styles.badge, manuallyAdded && styles.ownBadge]}>
          {manuallyAdded ? '手动加入' : mistakes}
        </Text>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 68 },
  texts: { flex: 1, gap: 2 },
  prompt: { ...typography.cardTitle, color: colors.greenHouse, fontWeight: '600' },
  meta: { ...typography.meta, color: colors.espressoSoft },
  badge: {
    ...typography.micro,
    overflow: 'hidden',
    paddingHorizontal: spacing.group,
    paddingVertical: spacing.inline,
    backgroundColor: colors.dangerMist,
    borderRadius: radii.full,
    color: colors.danger,
    fontVariant: ['tabular-nums'],
    fontWeight: '700',
  },
  ownBadge: { backgroundColor: colors.greenMist, color: colors.greenDeep },
  disabled: { opacity: 0.5 },
  pressed: pressedLooks.sunk,
});
