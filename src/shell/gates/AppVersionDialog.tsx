import { GateDialog } from './GateDialog';

type Props = {
  visible: boolean;
  currentVersion: string;
  latestVersion: string;
  forceUpdate: boolean;
  opening: boolean;
  openError: string | null;
  onDismiss: () => void;
  onUpdate: () => void;
};

export function AppVersionDialog(props: Props) {
  const { visible, currentVersion, latestVersion, forceUpdate, opening, openError } = props;
  const advice = forceUpdate ? '更新后才能继续使用。' : '建议现在更新以获得最新体验。';
  return (
    <GateDialog
      visible={visible}
      badge="发现新版本"
      title="App 版本更新"
      body={`当前版本 ${currentVersion}，最新版本 ${latestVersion}。${advice}`}
      error={openError}
      isBusy={opening}
      action={{ label: opening ? '正在打开…' : '立即更新', onPress: props.onUpdate }}
      wayOut={forceUpdate ? undefined : { label: '稍后更新', onPress: props.onDismiss }}
    />
  );
}
