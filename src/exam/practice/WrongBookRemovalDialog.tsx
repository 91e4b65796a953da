import { AppDialog } from '@/ui/AppDialog';

type WrongBookRemovalDialogProps = {
  visible: boolean;
  isRemoving: boolean;
  onConfirm: () => void;
  onClose: () => void;
};

export function WrongBookRemovalDialog({
  visible,
  isRemoving,
  onConfirm,
  onClose,
}: WrongBookRemovalDialogProps) {
  const close = isRemoving ? () => {} : onClose;
  return (
    <AppDialog
      visible={visible}
      title="移出错题本？"
      body="移出后，该题目将不再保留在错题本中。"
      onClose={close}
      secondaryAction={{ label: '取消', disabled: isRemoving, onPress: close }}
      primaryAction={{
        label: isRemoving ? '移出中…' : '确认移出',
        tone: 'danger',
        disabled: isRemoving,
        onPress: onConfirm,
      }}
    />
  );
}
