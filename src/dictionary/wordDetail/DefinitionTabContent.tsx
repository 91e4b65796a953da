/*
 * Builds the basic tab of a word from its dictionary translations, its reverse translations and,
 * if need be, its AI explanation. Examples are selected first and passed along when the
 * definitions are collected, so each definition arrives with its own; examples tied to no sense
 * get a separate block. Definitions are then grouped and numbered, and each text is split so that
 * hints can be styled apart from the main wording. With nothing to show at all, the tab holds a
 * short notice instead of a card.
 */
import BookOpen from 'lucide-react-native/icons/book-open';
import { Fragment } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { colors, radii } from '@/ui/designTokens';
import { SelectableBodyText } from '@/ui/text/StaticSelectableText';
import type { DictionaryTranslation } from '../dictionaryRecords';
import { formatChineseDefinition } from '../entryTexts/formatChineseDefinition';
import { AiExplanationPreview } from './AiExplanationParts';
import { AI_DEFINITION_SECTION_TITLE, type AiExplanationState, findAiSubstitute } from './aiExplanation';
import { CardSurface, EmptyTabContent, Subtitle, ThinDivider } from './cards';
import { groupDefinitionSections } from './definitionSections';
import {
  collectDefinitionTexts,
  type DisplayDefinition,
  selectPreferredDictionaryExamples,
  splitDefinitionText,
} from './definitionTexts';
import { Examples } from './Examples';

type DefinitionTabContentProps = {
  translations?: DictionaryTranslation[];
  reverseTranslations?: DictionaryTranslation[];
  /**
   * Required, unlike the two lists, which default to empty.
   */
  aiExplanation: AiExplanationState;
};

/** The word's meanings, each with its examples; those of its AI explanation while it has none of its own. */
export function DefinitionTabContent({
  translations = [],
  reverseTranslations = [],
  aiExplanation,
}: DefinitionTabContentProps) {
  // The selection runs over the examples of all translations at once, not entry by entry.
  const examples = selectPreferredDictionaryExamples(translations.flatMap((entry) => entry.examples));
  const definitions = collectDefinitionTexts(translations, examples);
  // Without a sense key an example can't be placed under a meaning, so it goes to the block below
  // the definitions.
  const unlinkedExamples = examples.filter((example) => !example.wordSenseStableKey);
  // An entry without definitions would show as a bare headword, so it is dropped here.
  const reverseEntries = reverseTranslations.filter((entry) => entry.definitions.length > 0);
  // Only definitions count here: a word with two loose examples and no definition still gets the
  // AI section beside them.
  const substitute =
    definitions.length === 0 ? findAiSubstitute(aiExplanation, AI_DEFINITION_SECTION_TITLE) : undefined;

  // The sum is zero only if all three lists are empty; 0 + 2 + 0 already earns a card. A
  // substitute does too, even one that is still 'pending', so the notice doesn't flash up before
  // the AI section arrives.
  if (definitions.length + unlinkedExamples.length + reverseEntries.length === 0 && !substitute) {
    return <EmptyTabContent text="当前词条暂无基础内容。" />;
  }
  return (
    <CardSurface icon={BookOpen} title="基础">
      {definitions.length > 0 && <Definitions definitions={definitions} />}
      {unlinkedExamples.length > 0 && (
        <View>
          <Subtitle text="例句" />
          <Examples examples={unlinkedExamples} />
        </View>
      )}
      {reverseEntries.length > 0 && <ReverseDictionary entries={reverseEntries} />}
      {substitute && <AiExplanationPreview title={AI_DEFINITION_SECTION_TITLE} section={substitute} />}
    </CardSurface>
  );
}

function Definitions({ definitions }: { definitions: DisplayDefinition[] }) {
  // Each group is handed to its own DefinitionRows, so numbering starts again in each: groups of
  // three and two read 1, 2, 3 and then 1, 2.
  return (
    <View style={styles.definitions}>
      <Subtitle text="释义" />
      {groupDefinitionSections(definitions).map((group) => (
        <View key={group.key} style={styles.group}>
          {group.title ? <Text style={styles.groupTitle}>{group.title}</Text> : null}
          <DefinitionRows definitions={group.definitions} />
        </View>
      ))}
    </View>
  );
}

function DefinitionRows({ definitions }: { definitions: DisplayDefinition[] }) {
  // The tint for AI wording covers the definition text alone; the examples below it carry their
  // own mark, as the two can differ in source.
  return definitions.map(({ text, source, examples }, place) => (
    <Fragment key={place}>
      {place > 0 && <ThinDivider />}
      <View style={styles.row}>
        <Text style={styles.number}>{`${place + 1}.`}</Text>
        <View style={styles.sense}>
          <View style={source === 'ai' && styles.madeByAi}>
            <DefinitionText text={text} />
          </View>
          <Examples examples={examples} />
        </View>
      </View>
    </Fragment>
  ));
}

function DefinitionText({ text }: { text: string }) {
  const pieces = splitDefinitionText(text);
  // Text without hints is shown whole as selectable text. This also covers an empty list of
  // pieces, for which every() is true.
  if (pieces.every(({ type }) => type === 'main')) {
    return <SelectableBodyText text={text} style={styles.definition} />;
  }
  // Nested Text elements flow as one paragraph, so a hint stays in line with the wording around
  // it. Bare strings need no key.
  return (
    <Text style={styles.definition}>
      {pieces.map((piece, place) =>
        piece.type === 'main' ? (
          piece.text
        ) : (
          <Text key={place} style={styles.russianHint}>
            {piece.text}
          </Text>
        ),
      )}
    </Text>
  );
}

function ReverseDictionary({ entries }: { entries: DictionaryTranslation[] }) {
  // Each definition passes through formatChineseDefinition first, since these texts come straight
  // from the records.
  return (
    <View style={styles.reverse}>
      <Subtitle text="反向词库" />
      {entries.map(({ headword, definitions }, place) => (
        <View key={place} style={styles.reverseEntry}>
          <Text style={styles.reverseHeadword}>{headword}</Text>
          {definitions.map(({ text }, number) => (
            <SelectableBodyText
              key={number}
              text={formatChineseDefinition(text)}
              style={styles.reverseDefinition}
            />
          ))}
        </View>
      ))}
    </View>
  );
}

/**
 * The fixed width of the number column makes all definitions start at the same left edge.
 */
const styles = StyleSheet.create({
  definitions: { gap: 10 },
  group: { gap: 10 },
  groupTitle: { fontSize: 13, lineHeight: 19, fontWeight: '700', color: colors.greenQuiet },
  row: { flexDirection: 'row' },
  number: { width: 22, fontSize: 16, lineHeight: 24, fontWeight: '700', color: colors.gold },
  sense: { flex: 1 },
  definition: { fontSize: 16, lineHeight: 24, fontWeight: '700', color: colors.espresso },
  russianHint: { fontSize: 13, lineHeight: 20, fontWeight: '800', color: colors.espressoSoft },
  madeByAi: { borderRadius: radii.small, backgroundColor: colors.greenWash },
  reverse: {
    gap: 10,
    padding: 12,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.clayLine,
    borderRadius: 14,
    backgroundColor: colors.neutralCool,
  },
  reverseEntry: { gap: 6 },
  reverseHeadword: { fontSize: 14, lineHeight: 20, fontWeight: '900', color: colors.espresso },
  reverseDefinition: { fontSize: 13, lineHeight: 20, fontWeight: '600', color: colors.espressoSoft },
});
