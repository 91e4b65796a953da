import { StyleSheet, Text, View } from 'react-native';

import { AppButton } from '@/ui/AppButton';
import { colors, radii, spacing, typography } from '@/ui/designTokens';

type InlineNoticeProps = { message: string; tone?: 'danger' | 'success'; onRetry?: () => void };

/** Something to know about the word on screen, or about one that was left. */
export function InlineNotice({ message, tone = 'danger', onRetry }: InlineNoticeProps) {
  const { text, ...frame } = TONES[tone];
  return (
    <View aria-live="polite" style={[styles.notice, frame]}>
      <Text style={[styles.message, { color: text }]}>{message}</Text>
      {onRetry && <AppButton size="compact" tone="secondary" label="重试" onPress={onRetry} />}
    </View>
  );
}

const TONES = {
  danger: { backgroundColor: colors.foam, borderColor: 'rgba(159,52,46,0.4)', text: colors.danger },
  success: { backgroundColor: colors.greenMist, borderColor: colors.greenSoft, text: colors.greenDeep },
};

const styles = StyleSheet.create({
  notice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    minHeight: 48,
    paddingHorizontal: spacing.card,
    paddingVertical: spacing.group,
    borderRadius: radii.card,
    borderWidth: 1,
  },
  // A message may hold an address, which is wider than the page.
  message: { ...typography.label, flex: 1, minWidth: 0, fontWeight: '600' },
});
