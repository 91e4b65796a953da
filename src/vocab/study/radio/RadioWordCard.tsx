/*
 * Draws the card of the word on the radio: headword, part of speech, meaning, example and a still
 * waveform. It works from the word record alone and keeps no state. The texts are prepared first,
 * by helpers shared with other study code or by trimming, and parts that come out empty are left
 * off, except the meaning, which has a placeholder. Pressing the headword is the card's one
 * action, and asks the parent to open the details.
 */
import Radio from 'lucide-react-native/icons/radio';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { FittedText } from '@/ui/text/FittedText';
import { Icon } from '@/ui/Icon';
import { cardFrame } from '@/ui/pageStyles';
import { StaticSelectableText } from '@/ui/text/StaticSelectableText';
import { vocabStudyDisplayWord } from '../../studyItems';
import type { VocabStudyItem } from '../../vocabRecords';
import { countHeadwordLines } from '../countHeadwordLines';
import { findPartOfSpeechLabel } from '../partOfSpeechLabel';
import { cleanRadioDefinitionText } from './radioRules';

type RadioWordCardProps = { word: VocabStudyItem; onOpenDetail: () => void };

/** Everything that is heard of a word, to read along. */
export function RadioWordCard({ word, onOpenDetail }: RadioWordCardProps) {
  // Used three times: as the text, in the button's spoken label, and to work out how many lines
  // the text may take. All three have to come from the same string.
  const headword = vocabStudyDisplayWord(word);
  // Either a label with text in it or undefined, never an empty string, so the && below can't
  // leave a bare string inside a View. A word with no label or code of its own, but with the
  // meaning "[阳] 房子", gets 名词.
  const partOfSpeech = findPartOfSpeechLabel(word);
  return (
    <View style={styles.card}>
      <View style={styles.badge}>
        <Icon glyph={Radio} size={22} color={colors.greenQuiet} />
      </View>
      <View style={styles.divider} />
      <View style={styles.title}>
        <Pressable
          role="button"
          aria-label={`查看 ${headword} 详情`}
          hitSlop={4}
          onPress={onOpenDetail}
          style={({ pressed }) => [styles.headwordButton, pressed && styles.pressed]}
        >
          <FittedText
            numberOfLines={countHeadwordLines(headword)}
            minimumFontScale={0.5}
            style={styles.headword}
          >
            {headword}
          </FittedText>
        </Pressable>
        {partOfSpeech && <Text style={styles.partOfSpeech}>{partOfSpeech}</Text>}
      </View>
      <StaticSelectableText
        text={cleanRadioDefinitionText(word.definitionPreview) ?? '暂无释义'}
        style={styles.definition}
      />
      <Example source={word.exampleSourceText?.trim()} target={word.exampleTargetText?.trim()} />
      <WaveformBars />
    </View>
  );
}

function Example({ source, target }: { source?: string; target?: string }) {
  // The texts arrive trimmed, so one of mere spaces is empty by now and counts as absent. With one
  // of the two present, the box is drawn with that one alone.
  if (!source && !target) return null;
  return (
    <View style={styles.example}>
      <Text style={styles.exampleTitle}>例句</Text>
      {source ? <StaticSelectableText text={source} style={styles.source} /> : null}
      {target ? <StaticSelectableText text={target} style={styles.target} /> : null}
    </View>
  );
}

/**
 * Heights in points; the tallest, 38, fills the waveform's own height. Those of 2 or less are
 * drawn 2 high, narrower and paler, so 0 still shows as a dot. At full width the row takes 25 × 7
 * + 4 × 6 for the bars and 28 × 3 for the gaps, 283 in all; on a narrower card the bars shrink.
 */
const BAR_HEIGHTS = [
  2, 1, 0, 8, 12, 10, 18, 24, 28, 38, 24, 16, 22, 18, 28, 36, 30, 22, 18, 24, 36, 30, 32, 26, 18, 14, 12, 6,
  2,
];

/** A decoration: the bars stand still. */
function WaveformBars() {
  // Hidden from screen readers, as it tells nothing of the sound. The place serves as key because
  // heights repeat and the list never changes order.
  return (
    <View aria-hidden style={styles.waveform}>
      {BAR_HEIGHTS.map((height, place) => (
        <View
          key={place}
          style={[styles.bar, height <= 2 && styles.lowBar, { height: Math.max(2, height) }]}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { ...cardFrame, alignItems: 'center', gap: spacing.page, padding: spacing.section },
  badge: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 44,
    height: 44,
    backgroundColor: colors.greenMist,
    borderRadius: radii.full,
  },
  divider: {
    alignSelf: 'stretch',
    borderColor: colors.clayLine,
    borderStyle: 'dashed',
    borderTopWidth: 1,
  },
  title: { alignItems: 'center', gap: spacing.group },
  headwordButton: { minHeight: 44, justifyContent: 'center' },
  pressed: pressedLooks.faded,
  // Without a line height, which wouldn't shrink with a long word.
  headword: { color: colors.greenHouse, fontSize: 34, fontWeight: '800', textAlign: 'center' },
  partOfSpeech: {
    ...typography.label,
    overflow: 'hidden',
    paddingHorizontal: spacing.card,
    paddingVertical: 3,
    backgroundColor: colors.greenMist,
    borderRadius: radii.full,
    color: colors.greenQuiet,
    fontWeight: '600',
  },
  definition: {
    ...typography.sectionTitle,
    color: colors.espresso,
    fontWeight: '700',
    textAlign: 'center',
  },
  example: {
    alignSelf: 'stretch',
    alignItems: 'center',
    gap: spacing.inline,
    padding: spacing.card,
    backgroundColor: colors.greenWash,
    borderColor: colors.greenSoft,
    borderRadius: radii.card,
    borderWidth: 1,
  },
  exampleTitle: { ...typography.label, color: colors.greenQuiet, fontWeight: '700' },
  source: { fontSize: 16, lineHeight: 24, color: colors.espresso, textAlign: 'center' },
  target: { ...typography.body, color: colors.espressoSoft, textAlign: 'center' },
  waveform: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    alignSelf: 'stretch',
    gap: 3,
    height: 38,
  },
  bar: { flexShrink: 1, width: 7, backgroundColor: colors.greenSoft, borderRadius: radii.full },
  lowBar: { width: 6, opacity: 0.65 },
});
