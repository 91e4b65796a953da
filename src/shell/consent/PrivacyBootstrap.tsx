import { useEffect, useState, type ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import {
  lockPrivacyNetworkForSession,
  unlockPrivacyNetworkForSession,
} from '@/platform/network/privacyNetwork';
import { clearDisabledTelemetryData } from '@/telemetry/telemetryData';
import { colors, spacing, typography } from '@/ui/designTokens';
import { ConsentScreen } from './ConsentScreen';
import { readPrivacyConsent } from './privacyConsent';

type PrivacyBootstrapState = 'loading' | 'gated' | 'consented';

/** Keeps the application off the network, and its runtime unloaded, until the learner has agreed. */
export function PrivacyBootstrap({ children }: { children: ReactNode }) {
  const [state, setState] = useState<PrivacyBootstrapState>('loading');

  useEffect(() => {
    let isDropped = false;
    lockPrivacyNetworkForSession();
    Promise.all([readPrivacyConsent(), clearDisabledTelemetryData()]).then(
      ([consent]) => {
        if (isDropped) return;
        if (consent) unlockPrivacyNetworkForSession();
        setState(consent ? 'consented' : 'gated');
      },
      () => isDropped || setState('gated'),
    );
    return () => void (isDropped = true);
  }, []);

  switch (state) {
    case 'consented':
      return children;
    case 'gated':
      return <ConsentScreen onConsented={() => setState('consented')} />;
    case 'loading':
      return (
        <View style={styles.loading}>
          <ActivityIndicator color={colors.greenQuiet} />
          <Text style={styles.loadingText}>正在读取隐私设置…</Text>
        </View>
      );
  }
}

const styles = StyleSheet.create({
  loading: {
    flex: 1,
    gap: spacing.card,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.cream,
  },
  loadingText: { ...typography.meta, color: colors.espressoSoft },
});
