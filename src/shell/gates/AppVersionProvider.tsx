import Constants from 'expo-constants';
import { useEffect, useReducer, useState, type ReactNode } from 'react';
import { Linking, Platform } from 'react-native';
import { AppVersionDialog } from './AppVersionDialog';
import { appVersionReducer, initialAppVersionState } from './appVersionState';
import { decideAppVersionUpdate, fetchAppVersionStatus } from './appVersionStatus';
import { useSystemMaintenanceActive, useSystemMaintenanceReady } from './SystemMaintenanceProvider';

/** Offers a newer version over whatever is on the screen; learns of it once per start. */
export function AppVersionProvider({ children }: { children: ReactNode }) {
  const isMaintenanceActive = useSystemMaintenanceActive();
  const isMaintenanceReady = useSystemMaintenanceReady();
  const [{ update, dismissed, opening, openError }, dispatch] = useReducer(
    appVersionReducer,
    initialAppVersionState,
  );

  const [isChecked, setIsChecked] = useState(false);
  useEffect(() => {
    // A check that the maintenance has refused is made after its end.
    if (isChecked || isMaintenanceActive) return;
    const controller = new AbortController();
    findAppVersionUpdate(controller.signal).then((found) => {
      if (controller.signal.aborted || found === undefined) return;
      setIsChecked(true);
      dispatch({ type: 'checked', update: found });
    });
    return () => controller.abort();
  }, [isChecked, isMaintenanceActive]);

  const openDownload = async () => {
    if (!update || opening) return;
    dispatch({ type: 'openStarted' });
    try {
      await Linking.openURL(update.downloadUrl);
      dispatch({ type: 'openSucceeded' });
    } catch {
      dispatch({ type: 'openFailed', message: '暂时无法打开下载地址，请检查网络后重试。' });
    }
  };

  return (
    <>
      {children}
      {update && (
        <AppVersionDialog
          visible={!dismissed && isMaintenanceReady && !isMaintenanceActive}
          currentVersion={update.currentVersion}
          latestVersion={update.latestVersion}
          forceUpdate={update.forceUpdate}
          opening={opening}
          openError={openError}
          onDismiss={() => dispatch({ type: 'dismissed' })}
          onUpdate={openDownload}
        />
      )}
    </>
  );
}

/** Undefined when the check has failed. It offers nothing then: it must not stand in anyone's way. */
async function findAppVersionUpdate(signal: AbortSignal) {
  const installedVersion = Constants.expoConfig?.version;
  if (!installedVersion) return null;
  try {
    return decideAppVersionUpdate(await fetchAppVersionStatus(signal), installedVersion, Platform.OS);
  } catch {
    return undefined;
  }
}
