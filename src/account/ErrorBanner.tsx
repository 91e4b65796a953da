import CircleAlert from 'lucide-react-native/icons/circle-alert';
import { StyleSheet, Text, View } from 'react-native';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';

/** Why the form was refused; nothing while there is no text. */
export function ErrorBanner({ text }: { text: string | null }) {
  if (!text) return null;
  return (
    <View role="alert" style={styles.banner}>
      <Icon glyph={CircleAlert} size={18} color={colors.danger} />
      <Text style={styles.text}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    paddingHorizontal: spacing.card,
    paddingVertical: 10,
    backgroundColor: 'rgba(159,52,46,0.08)',
    borderRadius: radii.control,
  },
  text: { ...typography.label, flex: 1, color: colors.danger, fontWeight: '600' },
});
