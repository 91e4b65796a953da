/*
 * Lists the study words of an episode in one card, marks those of the current cue and hands a word
 * on when its row is pressed. It keeps no state: the active words and the handler come from the
 * caller.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { formatPodcastDefinitionPreview } from '@/contracts';
import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { cardFrame } from '@/ui/pageStyles';
import type { PodcastVocabularyItem } from '../readingRecords';

/**
 * The active items must be the very objects from items, because includes() compares by identity:
 * an equal copy would leave its row unmarked.
 */
type VocabularyPanelProps = {
  items: PodcastVocabularyItem[];
  /** Those that are just heard. */
  activeItems: PodcastVocabularyItem[];
  onOpenWord: (word: string) => void;
};

/** The words of an episode that are worth learning. */
export function VocabularyPanel({ items, activeItems, onOpenWord }: VocabularyPanelProps) {
  // Rows are keyed by place, so a word that is listed twice still gets two rows of its own. A
  // definition that formats to an empty string is replaced by a fixed phrase.
  return (
    <View style={styles.card}>
      {items.length === 0 && <Text style={styles.nothing}>本集暂未配置学习词。</Text>}
      {items.map((item, place) => (
        <Pressable
          key={place}
          role="button"
          onPress={() => onOpenWord(item.word)}
          style={({ pressed }) => [
            styles.row,
            activeItems.includes(item) && styles.activeRow,
            pressed && styles.pressed,
          ]}
        >
          <Text style={styles.word}>{item.word}</Text>
          <Text numberOfLines={2} style={styles.definition}>
            {formatPodcastDefinitionPreview(item.definitionPreview) || '暂无释义预览'}
          </Text>
        </Pressable>
      ))}
    </View>
  );
}

/**
 * Later styles win: an active row changes only the colours of border and background and keeps the
 * border width of 1, so marking a row moves nothing around it.
 */
const styles = StyleSheet.create({
  card: { ...cardFrame, gap: spacing.group, padding: spacing.card },
  nothing: { ...typography.body, color: colors.espressoSoft },
  row: {
    gap: 2,
    paddingHorizontal: spacing.card,
    paddingVertical: 10,
    borderWidth: 1,
    borderColor: colors.clayLine,
    borderRadius: radii.control,
    backgroundColor: colors.neutralCool,
  },
  activeRow: { borderColor: colors.greenQuiet, backgroundColor: colors.greenMist },
  pressed: pressedLooks.sunk,
  word: { ...typography.cardTitle, fontWeight: '700', color: colors.greenHouse },
  definition: { ...typography.label, color: colors.espressoSoft },
});
