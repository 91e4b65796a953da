import { MarckScript_400Regular } from '@expo-google-fonts/marck-script/400Regular';
import { QueryClientProvider } from '@tanstack/react-query';
import { useFonts } from 'expo-font';
import { useLayoutEffect } from 'react';
import { StyleSheet } from 'react-native';
import { Provider as SessionStoreProvider } from 'react-redux';
import { DictionaryDetailSheetProvider, DictionaryIndexStartupGate } from '@/dictionary';
import { drawListsPromptly } from '@/platform/drawListsPromptly';
import { GestureRoot } from '@/platform/GestureRoot';
import { KeyboardProvider } from '@/platform/keyboard';
import { AppStack, useRepeatedPushGuard } from '@/platform/router';
import { ForegroundSessionRefreshCoordinator } from '@/session/ForegroundSessionRefreshCoordinator';
import { queryClient } from '@/session/queryClient';
import { store } from '@/session/sessionStore';
import { useKeptWork } from '@/session/useKeptWork';
import { installGlobalTelemetryErrors } from '@/telemetry/globalTelemetryErrors';
import { TELEMETRY_COLLECTOR_ENABLED } from '@/telemetry/telemetry';
import { AppToastProvider } from '@/ui/layers/AppToast';
import { colors, fontFamilies } from '@/ui/designTokens';
import { LayerHost } from '@/ui/layers/LayerHost';
import { LearnedMarksCoordinator } from '@/vocab';
import { AppVersionProvider } from '../gates/AppVersionProvider';
import { SystemMaintenanceProvider } from '../gates/SystemMaintenanceProvider';
import { AuthBootstrap } from './AuthBootstrap';
import { installNetworkRecovery } from './networkRecovery';
import { NetworkRecoveryCoordinator } from './NetworkRecoveryCoordinator';
import { OpenElsewhereNotice } from './OpenElsewhereNotice';
import { TelemetryObservers } from './TelemetryObservers';
import { useLeftoverFileRemoval } from './useLeftoverFileRemoval';

/** Everything that exists only after the learner has agreed. The order of the chain matters. */
export function ConsentedAppRuntime() {
  useFonts({ [fontFamilies.russianHandwriting]: MarckScript_400Regular });
  useLayoutEffect(() => {
    if (TELEMETRY_COLLECTOR_ENABLED) installGlobalTelemetryErrors();
  }, []);
  // Before the screens' own effects: their first queries must already wait for the server.
  useLayoutEffect(installNetworkRecovery, []);
  useLayoutEffect(drawListsPromptly, []);
  useLeftoverFileRemoval();
  useKeptWork();
  useRepeatedPushGuard();

  return (
    <SessionStoreProvider store={store}>
      <QueryClientProvider client={queryClient}>
        {TELEMETRY_COLLECTOR_ENABLED && <TelemetryObservers />}
        <NetworkRecoveryCoordinator />
        <ForegroundSessionRefreshCoordinator />
        <LearnedMarksCoordinator />
        <KeyboardProvider>
          <GestureRoot>
            <LayerHost>
              <OpenElsewhereNotice />
              <SystemMaintenanceProvider>
                <AppVersionProvider>
                  <DictionaryIndexStartupGate>
                    <AppToastProvider>
                      <DictionaryDetailSheetProvider>
                        <AuthBootstrap />
                        <AppStack
                          screenOptions={{
                            headerShown: false,
                            contentStyle: styles.screen,
                            // iOS 26 would take a slip of the thumb in the middle of a page for the way back.
                            fullScreenGestureEnabled: false,
                          }}
                        />
                      </DictionaryDetailSheetProvider>
                    </AppToastProvider>
                  </DictionaryIndexStartupGate>
                </AppVersionProvider>
              </SystemMaintenanceProvider>
            </LayerHost>
          </GestureRoot>
        </KeyboardProvider>
      </QueryClientProvider>
    </SessionStoreProvider>
  );
}

const styles = StyleSheet.create({ screen: { backgroundColor: colors.cream } });
