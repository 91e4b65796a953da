import Camera from 'lucide-react-native/icons/camera';
import History from 'lucide-react-native/icons/history';
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';

import { readRouteText, useAppLocalSearchParams, useAppRouter } from '@/platform/router';
import { saveOcrHistory } from '@/storage/photoOcrHistory';
import { colors, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { cardFrame } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { PinnedButton } from '../PinnedButton';
import { ResultPage } from '../ResultPage';
import { RecognizedTextView } from './RecognizedTextView';

/** A recognised text. Opening it keeps it, unless it comes from the history. */
export function PhotoOcrResultScreen() {
  const router = useAppRouter();
  const params = useAppLocalSearchParams();
  const text = readRouteText(params.text);
  const sourceLanguage = readRouteText(params.sourceLanguage) || 'ru';
  const isKept = readRouteText(params.skipHistorySave) === '1';

  useEffect(() => {
    // The text stands here, whether or not the phone can keep it.
    if (isKept || !text.trim()) return;
    saveOcrHistory({ recognizedText: text, sourceLanguage }).catch(() => {});
    router.setParams({ skipHistorySave: '1' }); // A reload opens the same text.
  }, [isKept, text, sourceLanguage, router]);

  return (
    <ResultPage
      topBar={
        <TopBar
          title="识别结果"
          actions={[
            {
              key: 'history',
              label: '识别历史',
              icon: <Icon glyph={History} size={21} color={colors.greenHouse} />,
              onPress: () => router.push('/photo-ocr-history'),
            },
          ]}
        />
      }
      action={
        <PinnedButton
          icon={Camera}
          label="继续识词"
          onPress={() => {
            router.returnTo('/photo-word-recognition');
            // The text that was typed there is done with.
            router.replace('/photo-word-recognition');
          }}
        />
      }
    >
      <View style={styles.card}>
        <Heading style={styles.hint}>{sourceLanguage === 'ru' ? '点击俄文单词可查词典' : '识别结果'}</Heading>
        <RecognizedTextView text={text} sourceLanguage={sourceLanguage} />
      </View>
    </ResultPage>
  );
}

const styles = StyleSheet.create({
  card: { ...cardFrame, gap: spacing.card, padding: spacing.page },
  hint: { ...typography.label, color: colors.greenQuiet, fontWeight: '700' },
});
