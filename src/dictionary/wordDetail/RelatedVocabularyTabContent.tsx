/*
 * Lists the phrases of a word and, below them, its relations in one table per group. When the
 * entry has no phrases, the matching section of the AI explanation may take their place, even
 * while it is still loading. Phrases open a page through the router and can be played; related
 * words open the detail sheet instead. The relation tables share one first-column width, measured
 * here before the relations are grouped.
 */
import Link from 'lucide-react-native/icons/link';
import Volume2 from 'lucide-react-native/icons/volume-2';
import { Fragment } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { PageAudioPrefetchManager } from '@/audio/PageAudioPrefetchManager';
import { useAppRouter } from '@/platform/router';
import { colors, controlSizes, pressedLooks } from '@/ui/designTokens';
import { SelectableBodyText } from '@/ui/text/StaticSelectableText';
import { getPhraseDetailRoute } from '../search/dictionaryDestinations';
import { useDictionaryDetailSheet } from '../detailSheet/dictionaryDetailSheet';
import type { DictionaryRelation, RelatedPhrase } from '../dictionaryRecords';
import { formatChineseDefinition } from '../entryTexts/formatChineseDefinition';
import { formatGrammarRelationDisplay } from '../entryTexts/grammarLabels';
import { useDictionarySpeech } from '../useDictionarySpeech';
import { AiExplanationPreview } from './AiExplanationParts';
import {
  AI_PHRASES_SECTION_TITLE,
  type AiExplanationState,
  findAiSubstitute,
  shouldUseAiPhraseFallback,
} from './aiExplanation';
import { CardSurface, EmptyTabContent, Subtitle, ThinDivider } from './cards';
import { RoundIconButton } from './RoundIconButton';
import { SidewaysTable } from './SidewaysTable';
import { fitColumnWidth } from './tableColumns';
import { buildPhraseAudioItem } from './wordAudioItems';

/**
 * Serves both the measuring of the first column and the relationLemma style, so a change reaches
 * both.
 */
const LEMMA_FONT_SIZE = 13;

type RelatedVocabularyTabContentProps = {
  relatedPhrases?: RelatedPhrase[];
  relations?: DictionaryRelation[];
  aiExplanation: AiExplanationState;
  audioPrefetch: PageAudioPrefetchManager;
};

/** The phrases in which the word stands, or those of its AI explanation, and the words it is related to. */
export function RelatedVocabularyTabContent({
  relatedPhrases = [],
  relations = [],
  aiExplanation,
  audioPrefetch,
}: RelatedVocabularyTabContentProps) {
  // Can be a section, 'pending' or undefined. 'pending' is truthy and is passed on to the preview,
  // so the block is already there while the explanation loads. It becomes undefined if the
  // explanation is unavailable or completes without a filled phrase section.
  const substitute = shouldUseAiPhraseFallback(relatedPhrases.length)
    ? findAiSubstitute(aiExplanation, AI_PHRASES_SECTION_TITLE)
    : undefined;
  // Measured over all relations rather than group by group, so the first columns of all the tables
  // get the same least width.
  const lemmaWidth = fitColumnWidth(
    relations.map(({ targetLemma }) => targetLemma),
    LEMMA_FONT_SIZE,
  );
  // Also true for a pending substitute, which keeps the empty notice from flashing up before the
  // explanation has arrived.
  const hasPhrases = relatedPhrases.length > 0 || substitute !== undefined;

  // Has to come after the hooks-free preparation above, as it depends on the substitute: a word
  // with no phrases and no relations still gets a card if the AI section can fill it.
  if (!hasPhrases && relations.length === 0) return <EmptyTabContent text="无相关词汇" />;
  return (
    <CardSurface icon={Link} title="相关词汇">
      {hasPhrases && (
        <View>
          <Subtitle text="短语" />
          {relatedPhrases.map((phrase, place) => (
            <Fragment key={place}>
              {place > 0 && <ThinDivider />}
              <ReferenceDisplay item={phrase} audioPrefetch={audioPrefetch} />
            </Fragment>
          ))}
        </View>
      )}
      {substitute && (
        <AiExplanationPreview title={AI_PHRASES_SECTION_TITLE} section={substitute} wordActions />
      )}
      {hasPhrases && relations.length > 0 && <ThinDivider />}
      {groupRelations(relations).map(([group, items]) => (
        <View key={group} style={styles.group}>
          <Subtitle text={RELATION_GROUP_LABELS.get(group) ?? group} />
          <RelationTable items={items} lemmaWidth={lemmaWidth} />
        </View>
      ))}
    </CardSurface>
  );
}

type ReferenceDisplayProps = { item: RelatedPhrase; audioPrefetch: PageAudioPrefetchManager };

/**
 * One phrase with its play button. It is a component of its own because it calls hooks, which
 * can't be called inside the map over the phrases.
 */
function ReferenceDisplay({ item, audioPrefetch }: ReferenceDisplayProps) {
  const { text, phraseStableKey, definitionPreview } = item;
  const router = useAppRouter();
  const { status, speak } = useDictionarySpeech(audioPrefetch);
  // Without a route the text can't be pressed, but the play button beside it still works.
  const route = getPhraseDetailRoute(phraseStableKey);
  // The two buttons are siblings, not nested, so playing a phrase doesn't open its page. A phrase
  // without a stable key is spoken from its text, with an empty object in place of the audio item.
  return (
    <View style={styles.phrase}>
      <Pressable
        role="button"
        aria-label={`查看短语 ${text}`}
        disabled={!route}
        onPress={() => route && router.push(route)}
        style={({ pressed }) => [styles.phraseTexts, pressed && styles.pressed]}
      >
        <Text style={styles.phraseText}>{text}</Text>
        {definitionPreview ? (
          <Text style={styles.phraseMeaning}>{formatChineseDefinition(definitionPreview)}</Text>
        ) : null}
      </Pressable>
      <RoundIconButton
        label={`播放短语 ${text}`}
        glyph={Volume2}
        iconSize={20}
        isActive={status === 'speaking'}
        isBusy={status === 'loading'}
        onPress={() => speak(text, phraseStableKey ? buildPhraseAudioItem(phraseStableKey) : {})}
      />
    </View>
  );
}

/**
 * Sets the order of the tables through the seeding in groupRelations. 'other' is left out on
 * purpose of order: it has a label, but its place depends on when it first turns up.
 */
const RELATION_GROUP_ORDER = ['aspect', 'reflexive', 'synonym', 'antonym', 'derivation'];
/**
 * A group that isn't listed here is shown under its raw name.
 */
const RELATION_GROUP_LABELS = new Map([
  ['aspect', '体关系'],
  ['reflexive', '反身关系'],
  ['synonym', '同义词'],
  ['antonym', '反义词'],
  ['derivation', '同源/派生'],
  ['other', '其他关系'],
]);

/** Groups without a place in the order follow as they come. */
function groupRelations(relations: DictionaryRelation[]) {
  // A Map keeps the order in which keys were first set, so seeding it with empty lists fixes the
  // order. Relations in the groups 'derivation', 'x', 'aspect' come out as 'aspect', 'derivation',
  // 'x'.
  const groups = new Map<string, DictionaryRelation[]>(RELATION_GROUP_ORDER.map((group) => [group, []]));
  for (const relation of relations) {
    // "||" sends an empty group name to 'other' too, not just a missing one.
    const group = relation.relationGroup || 'other';
    // Setting an existing key keeps its place in the Map, and appending keeps the relations of a
    // group in the order they came.
    groups.set(group, [...(groups.get(group) ?? []), relation]);
  }
  // Removes the seeded groups that got no relation, which would otherwise appear as a subtitle
  // over an empty table.
  return [...groups].filter(([, items]) => items.length > 0);
}

/**
 * The widths, header labels and row cells are matched by position, so a new column must be added
 * to all three. The lemma column is the row head and stays in view while type and meaning scroll.
 */
function RelationTable({ items, lemmaWidth }: { items: DictionaryRelation[]; lemmaWidth: number }) {
  return (
    <SidewaysTable
      hasRowHeads
      rowHeight={34}
      widths={[lemmaWidth, 110, 120]}
      header={['词条', '类型', '释义'].map((label) => (
        <Text key={label} style={styles.columnLabel}>
          {label}
        </Text>
      ))}
      rows={items.map((relation) => [
        <RelationTarget key="target" relation={relation} />,
        <SelectableBodyText
          key="type"
          text={formatGrammarRelationDisplay(
            relation.relationType ?? relation.type ?? '',
            relation.targetPartOfSpeech,
            relation.targetAspect,
          )}
          style={styles.relationText}
        />,
        <SelectableBodyText
          key="meaning"
          text={formatChineseDefinition(relation.targetDefinitionPreview ?? '')}
          style={styles.relationText}
        />,
      ])}
    />
  );
}

/**
 * Hands over the stable key along with the lemma, so the request carries more than a spelling that
 * several entries may share.
 */
function RelationTarget({ relation }: { relation: DictionaryRelation }) {
  const { openDictionaryDetail } = useDictionaryDetailSheet();
  const { targetLemma, targetWordStableKey } = relation;
  return (
    <Pressable
      role="button"
      aria-label={`查看词典详情 ${targetLemma}`}
      onPress={() => openDictionaryDetail({ q: targetLemma, wordStableKey: targetWordStableKey })}
      style={({ pressed }) => [styles.relationTarget, pressed && styles.pressed]}
    >
      <Text style={styles.relationLemma}>{targetLemma}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  phrase: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 11 },
  phraseTexts: { flex: 1, gap: 2 },
  phraseText: { fontSize: 18, lineHeight: 25, fontWeight: '700', color: colors.greenQuiet },
  phraseMeaning: { fontSize: 13, lineHeight: 19, color: colors.espressoSoft },
  pressed: pressedLooks.faded,
  group: { gap: 8 },
  columnLabel: { fontSize: 12, lineHeight: 17, fontWeight: '900', color: colors.greenHouse },
  relationTarget: { justifyContent: 'center', minHeight: controlSizes.primary },
  relationLemma: { fontSize: LEMMA_FONT_SIZE, lineHeight: 19, fontWeight: '900', color: colors.greenQuiet },
  relationText: { fontSize: 13, lineHeight: 19, fontWeight: '700', color: colors.espressoSoft },
});
