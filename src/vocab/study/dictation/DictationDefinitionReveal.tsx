/*
 * Shows a word and its definition in a panel of selectable text, announced politely to screen
 * readers when it changes.
 */
import { StyleSheet, View } from 'react-native';

import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { StaticSelectableText } from '@/ui/text/StaticSelectableText';
import { vocabStudyDisplayWord } from '../../studyItems';
import type { VocabStudyItem } from '../../vocabRecords';

/** What the word means, for who has spelt it. */
export function DictationDefinitionReveal({ word }: { word: VocabStudyItem }) {
  // A definition of nothing but spaces is trimmed to an empty string, which ?? would let through;
  // || turns it into the fallback text as well.
  return (
    <View aria-live="polite" style={styles.panel}>
      <StaticSelectableText text={vocabStudyDisplayWord(word)} style={styles.word} />
      <StaticSelectableText text={word.definitionPreview?.trim() || '暂无释义'} style={styles.definition} />
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    gap: 2,
    padding: spacing.card,
    backgroundColor: colors.greenWash,
    borderColor: colors.greenSoft,
    borderRadius: radii.card,
    borderWidth: 1,
  },
  word: { ...typography.sectionTitle, color: colors.greenHouse, fontWeight: '700' },
  definition: { ...typography.cardTitle, color: colors.espresso },
});
