import { GateDialog } from './GateDialog';

type Props = {
  visible: boolean;
  message: string | null;
  checking: boolean;
  checkError: string | null;
  onRetry: () => void;
};

export function SystemMaintenanceDialog({ visible, message, checking, checkError, onRetry }: Props) {
  return (
    <GateDialog
      visible={visible}
      badge="服务暂停"
      title="系统维护中"
      body={message ?? '系统正在维护，请稍后再试。'}
      error={checkError}
      isBusy={checking}
      action={{ label: checking ? '正在检测…' : '重新检测', onPress: onRetry }}
    />
  );
}
