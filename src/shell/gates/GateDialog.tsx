import { ActivityIndicator, StyleSheet, Text } from 'react-native';
import { AppDialog } from '@/ui/layers/AppDialog';
import { colors, typography } from '@/ui/designTokens';

type GateAction = { label: string; onPress: () => void };

type Props = {
  visible: boolean;
  badge: string;
  title: string;
  body: string;
  error: string | null;
  action: GateAction;
  /** The action is under way: nothing can be pressed. */
  isBusy: boolean;
  /** Without it the dialog can't be left. */
  wayOut?: GateAction;
};

export function GateDialog({ error, action, isBusy, wayOut, ...texts }: Props) {
  return (
    <AppDialog
      {...texts}
      closesOnOutsidePress={false}
      onClose={() => !isBusy && wayOut?.onPress()}
      primaryAction={{
        ...action,
        disabled: isBusy,
        leftIcon: isBusy && <ActivityIndicator size="small" color={colors.foam} />,
      }}
      secondaryAction={wayOut && { ...wayOut, disabled: isBusy, tone: 'outline' }}
    >
      {error && (
        <Text role="alert" style={styles.error}>
          {error}
        </Text>
      )}
    </AppDialog>
  );
}

const styles = StyleSheet.create({ error: { ...typography.body, color: colors.danger } });
