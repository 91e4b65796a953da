import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { colors, radii, spacing, typography } from '@/ui/designTokens';

export function GradingBanner() {
  return (
    <View aria-live="polite" style={[styles.notice, styles.grading]}>
      <ActivityIndicator size="small" color={colors.greenQuiet} />
      <Text style={[styles.text, styles.gradingText]}>答案已提交，正在等待判定…</Text>
    </View>
  );
}

/** Why nothing was sent. */
export function SubmissionError({ text }: { text: string }) {
  return (
    <View role="alert" style={[styles.notice, styles.error]}>
      <Text style={[styles.text, styles.errorText]}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  notice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    padding: spacing.card,
    borderRadius: radii.card,
    borderWidth: 1,
  },
  grading: { backgroundColor: colors.goldLightest, borderColor: colors.gold },
  error: { backgroundColor: '#fbe9e7', borderColor: 'rgba(159,52,46,0.3)' },
  text: { ...typography.body, flex: 1, fontWeight: '600' },
  gradingText: { color: colors.greenHouse },
  errorText: { color: colors.danger },
});
