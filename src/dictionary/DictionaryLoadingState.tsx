/*
 * Shows a spinner with a short text while a lookup runs, and gives way to a `PageStatus` as soon
 * as `useServerSilence` has something to report.
 */
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { colors, spacing, typography } from '@/ui/designTokens';
import { PageStatus } from '@/ui/status/PageStatus';
import { useServerSilence } from '@/ui/status/useServerSilence';

/** Stands where an answer will be. */
export function DictionaryLoadingState() {
  const serverSilence = useServerSilence();
  // The silence object is spread as the status's props, so what it says is decided in the hook
  // alone.
  if (serverSilence) return <PageStatus {...serverSilence} />;
  return (
    <View aria-live="polite" style={styles.place}>
      <ActivityIndicator size="small" color={colors.greenQuiet} />
      <Text style={styles.text}>正在查询中</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  place: { alignItems: 'center', justifyContent: 'center', gap: spacing.card, minHeight: 160 },
  text: { ...typography.label, color: colors.espressoSoft },
});
