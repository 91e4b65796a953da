import { useEffect, useState, type ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { AppButton } from '@/ui/AppButton';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import {
  retryMobileDictionaryIndexInitialization,
  skipMobileDictionaryIndexForCurrentProcess,
  warmUpMobileDictionaryIndex,
} from './mobileDictionaryIndex';

/** Most starts are through by then, and what appears only to vanish is a flicker. */
const NOTICE_AFTER_MS = 300;

type GateState = 'checking' | 'installing' | 'ready' | 'failed';

/** Withholds what it wraps until the offline dictionary is there, or the learner goes on without it. */
export function DictionaryIndexStartupGate({ children }: { children: ReactNode }) {
  const [state, setState] = useState<GateState>('checking');
  useEffect(() => followInstallation(warmUpMobileDictionaryIndex, setState), []);

  if (state === 'ready') return children;
  if (state === 'failed') {
    return (
      <View style={styles.page}>
        <Heading level={1} style={styles.title}>
          本地词典加载失败
        </Heading>
        <Text style={styles.text}>可以重新加载，或暂时使用在线词典继续。</Text>
        <View style={styles.choices}>
          <AppButton
            label="重新加载"
            onPress={() => {
              setState('checking');
              followInstallation(retryMobileDictionaryIndexInitialization, setState);
            }}
            style={styles.pill}
          />
          <AppButton
            label="使用在线词典继续"
            tone="outline"
            onPress={() => {
              skipMobileDictionaryIndexForCurrentProcess();
              setState('ready');
            }}
            style={styles.pill}
          />
        </View>
      </View>
    );
  }
  return <LoadingNotice isInstalling={state === 'installing'} />;
}

function LoadingNotice({ isInstalling }: { isInstalling: boolean }) {
  const [isDue, setIsDue] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsDue(true), NOTICE_AFTER_MS);
    return () => clearTimeout(timer);
  }, []);

  if (!isDue && !isInstalling) return <View style={styles.page} />;
  return (
    <View aria-live="polite" style={styles.page}>
      <ActivityIndicator size="large" color={colors.greenQuiet} />
      <Text style={styles.title}>正在加载词典数据</Text>
      {isInstalling && <Text style={styles.text}>正在写入本地词典数据，完成后即可离线查词。</Text>}
    </View>
  );
}

function followInstallation(
  initialize: typeof warmUpMobileDictionaryIndex,
  show: (state: GateState) => void,
): void {
  void initialize({ onInstallStart: () => show('installing') }).then((isReady) =>
    show(isReady ? 'ready' : 'failed'),
  );
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    gap: spacing.card,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: spacing.major,
    backgroundColor: colors.cream,
  },
  title: { ...typography.sectionTitle, fontWeight: 'bold', color: colors.greenDeep, textAlign: 'center' },
  text: { ...typography.body, color: colors.espressoSoft, textAlign: 'center' },
  choices: { alignSelf: 'stretch', gap: spacing.card, marginTop: spacing.card },
  pill: { borderRadius: radii.full },
});
