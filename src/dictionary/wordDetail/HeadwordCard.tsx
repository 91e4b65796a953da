/*
 * Draws the top card of an entry: the headword, the form looked up, part of speech and grammar
 * labels, with the action buttons beside them and print and handwriting samples below. Two
 * spellings run through it: the stressed one is for display, while the plain one goes to the
 * actions, the speech and the samples. The length of the displayed spelling decides where the
 * headword stands.
 */
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { StyleSheet, Text, View } from 'react-native';

import type { PageAudioPrefetchManager } from '@/audio/PageAudioPrefetchManager';
import { colors } from '@/ui/designTokens';
import type { GrammarStructuredDetail } from '../dictionaryRecords';
import { getPartOfSpeechLabel } from '../entryTexts/grammarLabels';
import { formatLookupFormDisplay, type LookupFormDisplay } from './lookupFormDisplay';
import { placeStressMarks } from '../entryTexts/stressMarks';
import type { VocabToggle } from '../vocabBook/useVocabToggle';
import { CardShell, ThinDivider } from './cards';
import { EntryActions } from './EntryActions';
import { FittedWords } from './FittedWords';
import { ScriptSamples } from './ScriptSamples';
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
  // The default covers only undefined labels; it lets the list below map over nothing when an
  // entry has none.
  const { wordStableKey, stress, displayPartOfSpeechLabel, partOfSpeech, grammarLabels = [] } = detail;
  // A missing or blank stress becomes '', and whenever no marked spelling results, the plain
  // headword is shown instead.
  const shownHeadword = placeStressMarks(stress?.trim() ?? '') || headword;
  // An empty line leaves out the bracketed text altogether, so no empty brackets appear.
  const lookupLine = formatLookupFormDisplay(lookupForm);
  // Counts the displayed spelling, so stress marks that are characters of their own add to the
  // length. 14 characters still stand beside the actions; 15 move the headword above them.
  const isLong = shownHeadword.length > MAX_HEADWORD_BESIDE_ACTIONS;

  // Exactly one of the two Headword places is filled, since both test isLong. A prefetchable audio
  // item is built only when the entry has a stable key; without one, speech gets the text alone.
  // The dot belongs to the label before it, so a wrapped line never starts with a dot.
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
        <EntryActions
          text={headword}
          speech={{
            text: headword,
            item: wordStableKey ? buildWordAudioItem(wordStableKey) : undefined,
            audioPrefetch,
          }}
          vocab={vocab}
          ownAction={{
            label: '纠错',
            accessibilityLabel: `上报 ${shownHeadword} 的词条问题`,
            glyph: TriangleAlert,
            onPress: onReportCorrection,
          }}
        />
      </View>
      <ThinDivider />
      <ScriptSamples text={headword} />
    </CardShell>
  );
}

/**
 * The level 1 heading role sits on the wrapping View, and FittedWords inside takes care of
 * shrinking the text.
 */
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
