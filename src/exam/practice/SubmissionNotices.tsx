import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';

import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { WAIT_SHOWN_AFTER_MS } from './PracticeContent';

/** A choice is sent without a button that could say so. Most replies come before there is need to. */
export function SendingBanner() {
  return (
    <Animated.View entering={FadeIn.delay(WAIT_SHOWN_AFTER_MS)}>
      <WaitBanner text="正在提交答案…" />
    </Animated.View>
  );
}

export function GradingBanner() {
  return <WaitBanner text="答案已提交，正在等待判定…" />;
}

function WaitBanner({ text }: { text: string }) {
  return (
    <View aria-live="polite" style={[styles.notice, styles.wait]}>
      <ActivityIndicator size="small" color={colors.greenQuiet} />
      <Text style={[styles.text, styles.waitText]}>{text}</Text>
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
  wait: { backgroundColor: colors.goldLightest, borderColor: colors.gold },
  error: { backgroundColor: '#fbe9e7', borderColor: 'rgba(159,52,46,0.3)' },
  text: { ...typography.body, flex: 1, fontWeight: '600' },
  waitText: { color: colors.greenHouse },
  errorText: { color: colors.danger },
});
