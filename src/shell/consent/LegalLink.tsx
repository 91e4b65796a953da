import { Pressable, StyleSheet, Text } from 'react-native';
import { colors, spacing, typography } from '@/ui/designTokens';

export function LegalLink({ label, onPress }: { label: string; onPress: () => void }) {
  return (
    <Pressable role="link" onPress={onPress} style={({ pressed }) => [styles.row, pressed && styles.pressed]}>
      <Text style={styles.label}>{label}</Text>
      <Text aria-hidden style={styles.chevron}>
        ›
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: spacing.card,
  },
  pressed: { opacity: 0.88 },
  label: { ...typography.body, fontWeight: '600', color: colors.greenQuiet },
  chevron: { fontSize: 24, color: colors.espressoSoft },
});
