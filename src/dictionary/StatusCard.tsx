import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { AppButton, type AppButtonProps } from '@/ui/AppButton';
import { colors, spacing } from '@/ui/designTokens';
import { ListStatusCard } from '@/ui/ListStatusCard';

type StatusCardProps = {
  title: string;
  body: string;
  isLoading?: boolean;
  /** Ways on, side by side. */
  actions?: AppButtonProps[];
};

/** Says in place of results why there are none, and how to go on. */
export function StatusCard({ title, body, isLoading = false, actions = [] }: StatusCardProps) {
  const footer = (isLoading || actions.length > 0) && (
    <View style={styles.footer}>
      {isLoading && <ActivityIndicator size="small" color={colors.greenQuiet} />}
      {actions.map((action) => (
        <AppButton key={action.label} flex {...action} />
      ))}
    </View>
  );
  return (
    <View aria-live="polite">
      <ListStatusCard title={title} body={body} action={footer} />
    </View>
  );
}

const styles = StyleSheet.create({
  footer: { flexDirection: 'row', gap: spacing.card, marginTop: spacing.inline },
});
