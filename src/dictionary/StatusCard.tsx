import { StyleSheet, View } from 'react-native';
import { AppButton, type AppButtonProps } from '@/ui/AppButton';
import { spacing } from '@/ui/designTokens';
import { PageStatus, type PageStatusProps } from '@/ui/status/PageStatus';

type StatusCardProps = Pick<PageStatusProps, 'title' | 'body' | 'isLoading'> & {
  /** Ways on, side by side. */
  actions?: AppButtonProps[];
};

/** Says in place of results why there are none, and how to go on. */
export function StatusCard({ actions = [], ...status }: StatusCardProps) {
  const buttons = actions.length > 0 && (
    <View style={styles.actions}>
      {actions.map((action) => (
        <AppButton key={action.label} flex {...action} />
      ))}
    </View>
  );
  return <PageStatus {...status} action={buttons} />;
}

const styles = StyleSheet.create({
  actions: { flexDirection: 'row', alignSelf: 'stretch', gap: spacing.card },
});
