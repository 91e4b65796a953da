/*
 * Draws the pieces from which AI explanations are shown: a section title, a bulleted list of its
 * items, and a tinted preview that joins the two. The preview stands in for missing content
 * elsewhere, while the title and the list can also be used alone.
 */
import { StyleSheet, Text, View } from 'react-native';

import { colors, radii } from '@/ui/designTokens';
import { SelectableBodyText } from '@/ui/text/StaticSelectableText';
import type { DictionaryAiExplanationSection, DictionaryAiSenseExample } from '../dictionaryRecords';
import { AI_DEFINITION_SECTION_TITLE, getAiExplanationDisplayItems } from './aiExplanation';
import { Subtitle } from './cards';
import { DictionaryWordActionText } from './DictionaryWordActionText';
import { SkeletonLines } from './LoadingCard';

type AiExplanationPreviewProps = {
  title: string;
  /**
   * The string 'pending' means that the section is still awaited; the title then stands over
   * skeleton lines.
   */
  section: DictionaryAiExplanationSection | 'pending';
  wordActions?: boolean;
};

/** One section of the explanation in place of content that the entry lacks, marked as made by AI. */
export function AiExplanationPreview({ title, section, wordActions }: AiExplanationPreviewProps) {
  return (
    <View style={styles.wash}>
      <AiSectionTitle title={title} />
      {section === 'pending' ? (
        <SkeletonLines widths={['88%', '72%', '46%']} />
      ) : (
        <AiExplanationBulletRows section={section} wordActions={wordActions} />
      )}
    </View>
  );
}

export function AiSectionTitle({ title }: { title: string }) {
  // The definition section is found by a fixed title, which is swapped for a shorter heading on
  // screen; other titles are shown as they are.
  return <Subtitle text={title === AI_DEFINITION_SECTION_TITLE ? '释义' : title} />;
}

type AiExplanationBulletRowsProps = {
  section: DictionaryAiExplanationSection;
  senseExamples?: DictionaryAiSenseExample[];
  /** Whether Russian words can be tapped. */
  wordActions?: boolean;
};

export function AiExplanationBulletRows({
  section,
  senseExamples,
  wordActions = false,
}: AiExplanationBulletRowsProps) {
  // The items are worked out first, because a section can exist and still yield nothing to show.
  const items = getAiExplanationDisplayItems(section, senseExamples);
  if (items.length === 0) return <SelectableBodyText text="暂无内容。" style={styles.text} />;
  // Turning wordActions on isn't enough to make words tappable: DictionaryWordActionText also
  // reads WordActionsContext and falls back to plain selectable text where that is false.
  const ItemText = wordActions ? DictionaryWordActionText : SelectableBodyText;
  return (
    <View style={styles.rows}>
      {items.map((item, place) => (
        <View key={place} style={styles.row}>
          <Text aria-hidden style={styles.bullet}>
            •
          </Text>
          <ItemText text={item} style={[styles.text, styles.itemText]} />
        </View>
      ))}
    </View>
  );
}

/**
 * Bullet and text share a line height of 23, which keeps the bullet level with the first line of
 * an item that wraps.
 */
const styles = StyleSheet.create({
  wash: { gap: 8, padding: 12, borderRadius: radii.small, backgroundColor: colors.greenWash },
  rows: { gap: 6 },
  row: { flexDirection: 'row', gap: 8 },
  bullet: { fontSize: 15, lineHeight: 23, fontWeight: '900', color: colors.gold },
  text: { fontSize: 15, lineHeight: 23, color: colors.espressoSoft },
  itemText: { flex: 1 },
});
