import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { PlatformWebView } from '@/platform/webView';
import { colors, radii, spacing, typography } from '@/ui/designTokens';

/** The sites choose their layout and language by these. */
const REQUEST_HEADERS = { 'Accept-Language': 'zh-CN,zh;q=0.9,ru;q=0.8,en;q=0.7' };
const PHONE_BROWSER =
  'Mozilla/5.0 (Linux; Android 14; Mobile) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/125.0.0.0 Mobile Safari/537.36';

type ExternalDictionaryFrameProps = {
  title: string;
  /** As a source of `externalDictionarySources` builds it. */
  url: string | undefined;
  /** Fills its container; otherwise it is a card of its own height. */
  fill?: boolean;
};

/** Shows an outside dictionary's page inside the application. */
export function ExternalDictionaryFrame({ title, url, fill = false }: ExternalDictionaryFrameProps) {
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={fill ? [styles.fill, { paddingBottom: bottom }] : styles.card}>
      {url ? (
        <PlatformWebView
          url={url}
          title={title}
          headers={REQUEST_HEADERS}
          userAgent={PHONE_BROWSER}
          loadingView={<LoadingPage />}
        />
      ) : (
        <ExternalDictionaryNotice text="这个版本没有接入该词典网站。" />
      )}
    </View>
  );
}

function LoadingPage() {
  return (
    <View style={styles.centred}>
      <ActivityIndicator size="large" color={colors.greenQuiet} />
    </View>
  );
}

export function ExternalDictionaryNotice({ text }: { text: string }) {
  return (
    <View style={styles.centred}>
      <Text style={styles.notice}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1, backgroundColor: colors.foam },
  card: {
    height: 640,
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: colors.clayLine,
    borderRadius: radii.sheet,
    backgroundColor: colors.foam,
  },
  centred: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.major },
  notice: { ...typography.body, color: colors.espressoSoft, textAlign: 'center' },
});
