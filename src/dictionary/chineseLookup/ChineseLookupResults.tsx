/*
 * Draws the answer to a Chinese headword as a stack of cards, one for each definition group, with
 * the definition's text and any example sentences. buildChineseLookupDefinitionSegments cuts the
 * definition into segments: one that carries an item becomes a link, and the rest stays plain
 * text. Nothing here navigates or holds state. A press is handed up through the two link events,
 * which pass unchanged from the list to the card to the link.
 */
import { StyleSheet, Text, View } from 'react-native';
import { colors, radii, shadows, spacing, typography } from '@/ui/designTokens';
import { PressableText } from '@/ui/text/PressableText';
import { StaticSelectableText } from '@/ui/text/StaticSelectableText';
import {
  buildChineseLookupDefinitionSegments,
  type ChineseHeadwordResultGroup,
  type ChineseHeadwordResultItem,
} from './chineseHeadwordResults';
import type { DictionaryPhraseMatch } from '../dictionaryRecords';
import type { DictionaryResultBlock } from '../entryTexts/dictionaryResultBlocks';

type LinkEvents = {
  onWordPress: (block: DictionaryResultBlock) => void;
  onPhrasePress: (match: DictionaryPhraseMatch) => void;
};

export function ChineseLookupResults({
  groups,
  ...events
}: LinkEvents & { groups: ChineseHeadwordResultGroup[] }) {
  // Groups built by buildChineseHeadwordResultGroups have one entry per definitionOrder, already
  // sorted, so that number is unique and can serve as the key.
  return groups.map((group) => (
    <ChineseLookupGroup key={`definition-${group.definitionOrder}`} group={group} {...events} />
  ));
}

/** One definition, whose Russian words lead on, and its examples. */
function ChineseLookupGroup({ group, ...events }: LinkEvents & { group: ChineseHeadwordResultGroup }) {
  // Empty when the group has only examples, or when the definition was nothing but its number. The
  // title then stands alone, without the space after it. That space is a nonbreaking one, so the
  // number never ends a line apart from the first word.
  const segments = buildChineseLookupDefinitionSegments(group);
  return (
    <View style={styles.card}>
      <Text style={styles.definition}>
        <Text style={styles.number}>{group.title}</Text>
        {segments.length > 0 && '\u00A0'}
        {segments.map(({ text, item }, place) =>
          item ? <DefinitionLink key={place} text={text} item={item} {...events} /> : text,
        )}
      </Text>
      {group.examples.length > 0 && (
        <View style={styles.examples}>
          <Text style={styles.examplesLabel}>例句</Text>
          {group.examples.map(({ definitionOrder, sortOrder, sourceText, targetText }, place) => (
            <View
              key={[definitionOrder, sortOrder, sourceText].join('-')}
              style={[styles.example, place > 0 && styles.divided]}
            >
              <StaticSelectableText text={sourceText} style={styles.russian} />
              <StaticSelectableText text={targetText} style={styles.chinese} />
            </View>
          ))}
        </View>
      )}
    </View>
  );
}

/**
 * Shows the text as it is written in the definition, which may differ in case from the
 * dictionary's own: «В конце концов» can open the phrase stored as «в конце концов».
 */
function DefinitionLink({
  text,
  item,
  onWordPress,
  onPhrasePress,
}: LinkEvents & { text: string; item: ChineseHeadwordResultItem }) {
  // A word carries a block and a phrase carries a match, so the kind must be checked before either
  // is read. For the word «том» the label reads «查看单词 том».
  const isWord = item.kind === 'word';
  return (
    <PressableText
      role="link"
      aria-label={`${isWord ? '查看单词' : '查看短语'} ${text}`}
      onPress={() => (isWord ? onWordPress(item.block) : onPhrasePress(item.match))}
      style={styles.link}
    >
      {text}
    </PressableText>
  );
}

/**
 * `divided` is laid on every example but the first, so the lines stand only between examples.
 */
const styles = StyleSheet.create({
  card: {
    gap: spacing.card,
    padding: spacing.page,
    borderRadius: radii.sheet,
    backgroundColor: colors.foam,
    ...shadows.card,
  },
  definition: { ...typography.sectionTitle, lineHeight: 34, color: colors.espresso },
  number: { fontWeight: '600', color: colors.espressoSoft },
  /** In a browser a link is as high as its letters; so it takes touches on its whole line, as phones let it. */
  link: { paddingVertical: 7, fontWeight: '600', color: colors.greenQuiet },
  examples: { gap: spacing.inline },
  examplesLabel: { ...typography.meta, color: colors.espressoSoft },
  example: { gap: 2, paddingVertical: spacing.group },
  divided: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.clayLine },
  russian: { ...typography.cardTitle, color: colors.espresso },
  chinese: { ...typography.body, color: colors.espressoSoft },
});
