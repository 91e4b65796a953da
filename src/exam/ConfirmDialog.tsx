import { AppDialog } from '@/ui/layers/AppDialog';

type ConfirmDialogProps = {
  visible: boolean;
  title: string;
  body: string;
  /** What is to be done, as in "重置". */
  action: string;
  isBusy: boolean;
  onConfirm: () => void;
  onClose: () => void;
};

/** Asks before answers are lost, and stays until they are. */
export function ConfirmDialog({ action, isBusy, onConfirm, onClose, ...dialog }: ConfirmDialogProps) {
  const close = isBusy ? () => {} : onClose;
  return (
    <AppDialog
      {...dialog}
      onClose={close}
      secondaryAction={{ label: '取消', disabled: isBusy, onPress: close }}
      primaryAction={{
        label: isBusy ? `${action}中…` : `确认${action}`,
        tone: 'danger',
        disabled: isBusy,
        onPress: onConfirm,
      }}
    />
  );
}
