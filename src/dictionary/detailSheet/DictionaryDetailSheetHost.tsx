import { StyleSheet, Text } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { AppBottomSheet } from '@/ui/layers/AppBottomSheet';
import { colors, typography } from '@/ui/designTokens';
import { MissingDictionaryPhraseDetail } from '../missingEntry/MissingDictionaryPhraseDetail';
import { MissingDictionaryWordDetail } from '../missingEntry/MissingDictionaryWordDetail';
import { PhraseDetailContent } from '../phraseDetail/PhraseDetailContent';
import { DictionaryDetailContent } from '../wordDetail/DictionaryDetailContent';
import type { ShownEntry } from './detailRequests';

type DictionaryDetailSheetHostProps = { entry: ShownEntry | undefined; onClose: () => void };

export function DictionaryDetailSheetHost({ entry, onClose }: DictionaryDetailSheetHostProps) {
  const { bottom } = useSafeAreaInsets();
  const { q, entryType, wordStableKey, phraseStableKey } = entry?.target ?? {};
  const { sheetSnapPoint = 90, contentBottomPadding = 8 } = entry?.request ?? {};
  const height = Math.round(Math.min(Math.max(sheetSnapPoint, 50), 100));
  return (
    <AppBottomSheet
      label={entryType === 'phrase' ? '短语详情' : '单词详情'}
      visible={entry !== undefined}
      contentKey={[q, wordStableKey, phraseStableKey].join(':')}
      snapPoints={[`${height}%`]}
      contentBottomPadding={Math.max(contentBottomPadding, bottom + 12)}
      contentContainerStyle={styles.content}
      onClose={onClose}
    >
      {entry && <Entry {...entry} />}
    </AppBottomSheet>
  );
}

function Entry({ request, target }: ShownEntry) {
  const { q, entryType, wordStableKey, phraseStableKey, generationSource } = target;
  if (entryType !== 'phrase') {
    if (generationSource && !wordStableKey) {
      return <MissingDictionaryWordDetail query={q} source={generationSource} />;
    }
    return (
      <DictionaryDetailContent
        scrollMode="sheet"
        params={{ ...request.detailParams, q, wordStableKey }}
        enableAiExplanation={request.enableAiExplanation}
      />
    );
  }
  if (phraseStableKey) return <PhraseDetailContent scrollMode="sheet" phraseStableKey={phraseStableKey} />;
  if (generationSource) return <MissingDictionaryPhraseDetail query={q} source={generationSource} />;
  return <Text style={styles.nothing}>暂时无法查询这个短语</Text>;
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 0, paddingTop: 0 },
  nothing: { ...typography.body, paddingVertical: 80, textAlign: 'center', color: colors.espressoSoft },
});
