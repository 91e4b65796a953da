import Share2 from 'lucide-react-native/icons/share-2';
import { StyleSheet, Text, View } from 'react-native';

import { setClipboardString } from '@/platform/clipboard';
import { shareText } from '@/platform/shareSheet';
import { useAppToast } from '@/ui/layers/AppToast';
import { colors } from '@/ui/designTokens';
import { useDictionaryDetailSheet } from '../detailSheet/dictionaryDetailSheet';
import type { DictionaryPhraseDetail } from '../dictionaryRecords';
import { removeStressMarks } from '../entryTexts/stressMarks';
import { TappableRussianText } from '../TappableRussianText';
import { useVocabToggle } from '../vocabBook/useVocabToggle';
import { CardShell, ThinDivider } from '../wordDetail/cards';
import { EntryActions } from '../wordDetail/EntryActions';
import { ScriptSamples } from '../wordDetail/ScriptSamples';
import { buildPhraseAudioItem } from '../wordDetail/wordAudioItems';

/** The phrase itself, what it means, and what can be done with it. */
export function PhraseCard({ phrase }: { phrase: DictionaryPhraseDetail }) {
  const { phraseStableKey, text, pronunciationText, definitionPreview } = phrase;
  const { openDictionaryDetail } = useDictionaryDetailSheet();
  const vocab = useVocabToggle('phrase', phraseStableKey);
  const share = useShareAction(definitionPreview ? `${text}\n${definitionPreview}` : text);

  return (
    <CardShell>
      <View role="heading" aria-level={1}>
        <TappableRussianText
          text={text}
          describePress={(word) => `查看单词 ${word}`}
          onWordPress={(word) => openDictionaryDetail({ q: removeStressMarks(word) })}
          style={styles.phrase}
        />
      </View>
      <View style={styles.row}>
        <Text selectable style={styles.meaning}>
          {definitionPreview}
        </Text>
        <EntryActions
          text={text}
          speech={{
            text: pronunciationText,
            accessibilityLabel: `播放短语 ${text}`,
            item: buildPhraseAudioItem(phraseStableKey),
          }}
          vocab={vocab}
          ownAction={{ label: '分享', glyph: Share2, onPress: () => void share().catch(() => {}) }}
        />
      </View>
      <ThinDivider />
      <ScriptSamples text={text} />
    </CardShell>
  );
}

/** Some browsers have nothing to share with: there the message can be pasted. */
function useShareAction(message: string) {
  const { showToast } = useAppToast();
  return async () => {
    const { status } = await shareText(message);
    if (status === 'opened') return;
    await setClipboardString(message);
    showToast('已复制，可以粘贴分享。');
  };
}

const styles = StyleSheet.create({
  phrase: { fontSize: 28, lineHeight: 36, fontWeight: '800', color: colors.greenDeep },
  row: { flexDirection: 'row', gap: 12 },
  meaning: { flex: 1, fontSize: 15, lineHeight: 23, color: colors.espresso },
});
