import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { colors, spacing, typography } from '@/ui/designTokens';
import { RetryButton } from '@/ui/ListStatusCard';

type CenteredMessageProps = { text: string; isLoading?: boolean; onRetry?: () => unknown };

export function CenteredMessage({ text, isLoading = false, onRetry }: CenteredMessageProps) {
  return (
    <View aria-live="polite" style={styles.place}>
      {isLoading && <ActivityIndicator color={colors.greenQuiet} />}
      <Text style={styles.text}>{text}</Text>
      {onRetry && (
        <View>
          <RetryButton onPress={onRetry} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  place: { alignItems: 'center', gap: spacing.card, paddingHorizontal: spacing.page, paddingVertical: 80 },
  text: { ...typography.body, textAlign: 'center', color: colors.espressoSoft },
});
