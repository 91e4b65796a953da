import BookCheck from 'lucide-react-native/icons/book-check';
import BookPlus from 'lucide-react-native/icons/book-plus';
import Copy from 'lucide-react-native/icons/copy';
import CopyCheck from 'lucide-react-native/icons/copy-check';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import Volume2 from 'lucide-react-native/icons/volume-2';
import { StyleSheet, Text, View } from 'react-native';

import type { PageAudioPrefetchManager } from '@/audio/PageAudioPrefetchManager';
import { colors } from '@/ui/designTokens';
import type { GrammarStructuredDetail } from '../dictionaryRecords';
import { getPartOfSpeechLabel } from '../grammarLabels';
import { formatLookupFormDisplay, type LookupFormDisplay } from '../lookupFormDisplay';
import { placeStressMarks } from '../stressMarks';
import { useDictionarySpeech } from '../useDictionarySpeech';
import type { VocabToggle } from '../useVocabToggle';
import { ActionGrid } from './ActionGrid';
import { CardShell, ThinDivider } from './cards';
import { FittedWords } from './FittedWords';
import { ScriptSamples } from './ScriptSamples';
import { useCopyAction } from './useCopyAction';
import { buildWordAudioItem } from './wordAudioItems';

/** Longer ones stand above the actions instead of beside them. */
const MAX_HEADWORD_BESIDE_ACTIONS = 14;

type HeadwordCardProps = {
  detail: GrammarStructuredDetail;
  /** The headword in plain spelling. */
  headword: string;
  lookupForm?: LookupFormDisplay;
  vocab: VocabToggle;
  audioPrefetch: PageAudioPrefetchManager;
  onReportCorrection: () => void;
};

/** The word itself, what kind of word it is, and what can be done with it. */
export function HeadwordCard({
  detail,
  headword,
  lookupForm,
  vocab,
  audioPrefetch,
  onReportCorrection,
}: HeadwordCardProps) {
  const { wordStableKey, stress, displayPartOfSpeechLabel, partOfSpeech, grammarLabels = [] } = detail;
  const shownHeadword = placeStressMarks(stress?.trim() ?? '') || headword;
  const lookupLine = formatLookupFormDisplay(lookupForm);
  const isLong = shownHeadword.length > MAX_HEADWORD_BESIDE_ACTIONS;
  const speech = useDictionarySpeech(audioPrefetch);
  const copying = useCopyAction(headword);

  return (
    <CardShell>
      {isLong && <Headword text={shownHeadword} />}
      <View style={styles.top}>
        <View style={styles.information}>
          {!isLong && <Headword text={shownHeadword} />}
          {lookupLine ? (
            <Text numberOfLines={2} style={styles.lookupForm}>
              {`（${lookupLine}）`}
            </Text>
          ) : null}
          <Text style={styles.partOfSpeech}>
            {displayPartOfSpeechLabel || getPartOfSpeechLabel(partOfSpeech)}
          </Text>
          <View style={styles.grammar}>
            {grammarLabels.map((label, place) => (
              <Text key={label} style={styles.grammarLabel}>
                {place < grammarLabels.length - 1 ? `${label} ·` : label}
              </Text>
            ))}
          </View>
        </View>
        <ActionGrid
          actions={[
            {
              label: speech.status === 'loading' ? '加载中' : '播放发音',
              glyph: Volume2,
              isActive: speech.status === 'speaking',
              isBusy: speech.status === 'loading',
              onPress: () => speech.speak(headword, wordStableKey ? buildWordAudioItem(wordStableKey) : {}),
            },
            {
              label: vocab.isBusy ? '同步中' : vocab.isSaved ? '已加入' : '加入生词本',
              glyph: vocab.isSaved ? BookCheck : BookPlus,
              isActive: vocab.isSaved,
              isBusy: vocab.isBusy,
              onPress: vocab.toggle,
            },
            {
              label: '复制',
              glyph: copying.isCopied ? CopyCheck : Copy,
              isActive: copying.isCopied,
              onPress: copying.copy,
            },
            {
              label: '纠错',
              accessibilityLabel: `上报 ${shownHeadword} 的词条问题`,
              glyph: TriangleAlert,
              onPress: onReportCorrection,
            },
          ]}
        />
      </View>
      <ThinDivider />
      <ScriptSamples text={headword} />
    </CardShell>
  );
}

function Headword({ text }: { text: string }) {
  return (
    <View role="heading" aria-level={1}>
      <FittedWords text={text} style={styles.headword} />
    </View>
  );
}

const styles = StyleSheet.create({
  top: { flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  information: { flex: 1, gap: 6 },
  headword: { fontSize: 28, lineHeight: 34, fontWeight: '800', color: colors.greenDeep },
  lookupForm: { fontSize: 12, lineHeight: 17, color: colors.espressoSoft },
  partOfSpeech: { fontSize: 13, lineHeight: 18, fontWeight: '700', color: colors.greenQuiet },
  /** Lines break only between labels. */
  grammar: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 5 },
  grammarLabel: { fontSize: 13, lineHeight: 19, fontWeight: '500', color: colors.espressoSoft },
});
