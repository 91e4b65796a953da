/*
 * Lays out one dictionary entry as a column: the headword card, a switch between sources, the body
 * of the chosen source, and a card with the remaining warnings. The outer component holds the
 * chosen source and the inner one holds the content tab, which applies to the local source alone.
 * One audio prefetch manager covers the entry and is handed down both to the headword card and to
 * the related vocabulary, so their buttons draw on the same manager.
 */
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { PageAudioPrefetchManager } from '@/audio/PageAudioPrefetchManager';
import { usePageAudioPrefetch } from '@/audio/usePageAudioPrefetch';
import { useAsker } from '@/session/asker';
import { colors } from '@/ui/designTokens';
import { GlassSegmentedControl } from '@/ui/GlassSegmentedControl';
import type { GrammarStructuredDetail } from '../dictionaryRecords';
import { ExternalDictionaryFrame } from '../externalDictionaries/ExternalDictionaryFrame';
import { externalDictionarySources } from '../externalDictionaries/externalDictionarySources';
import { buildLookupFormDisplay } from './lookupFormDisplay';
import { removeStressMarks } from '../entryTexts/stressMarks';
import type { VocabToggle } from '../vocabBook/useVocabToggle';
import { AiExplanationSection } from './AiExplanationSection';
import type { AiExplanationState } from './aiExplanation';
import { CardSurface } from './cards';
import { DefinitionTabContent } from './DefinitionTabContent';
import { WordActionsContext } from './DictionaryWordActionText';
import { HeadwordCard } from './HeadwordCard';
import { InflectionTabContent } from './InflectionTabContent';
import { RelatedVocabularyTabContent } from './RelatedVocabularyTabContent';
import { listWordAudioItems } from './wordAudioItems';

/**
 * 'local' is handled by its own branch, while every other value is used as a key into
 * externalDictionarySources, so a new source needs an entry there too. The labels also serve as
 * frame titles. "as const" keeps the values literal, which lets the state type follow this list.
 */
const DETAIL_SOURCE_TABS = [
  { value: 'local', label: '本地词库' },
  { value: 'qianyix', label: '千亿词库' },
  { value: 'bkrs', label: '大БКРС词库' },
] as const;

/**
 * Each value has its own condition in LocalDictionaryDetailTabs; a tab added here without one
 * would open an empty body.
 */
const DETAIL_CONTENT_TABS = [
  { value: 'definitions', label: '基础' },
  { value: 'forms', label: '变格变位' },
  { value: 'phrases', label: '相关词汇' },
  { value: 'aiExplanation', label: '更多解释' },
] as const;

/** The server's notices for editors. */
const HIDDEN_WARNINGS = ['missing-zh-definition'];

type GrammarResultBlockProps = {
  detail: GrammarStructuredDetail;
  /** What the learner looked up: the headword or one of its forms. */
  lookupForm: string;
  /** Whether the Russian words of examples and explanations can be tapped. */
  enableWordActions: boolean;
  aiExplanation: AiExplanationState;
  vocab: VocabToggle;
  onReportCorrection: () => void;
};

/** One word with all that the dictionary knows of it. */
export function GrammarResultBlock({
  detail,
  lookupForm,
  enableWordActions,
  aiExplanation,
  vocab,
  onReportCorrection,
}: GrammarResultBlockProps) {
  // Survives a change of detail as long as React keeps this block mounted: the next word then
  // opens on the same source.
  const [source, setSource] = useState<(typeof DETAIL_SOURCE_TABS)[number]['value']>('local');
  const { accessToken } = useAsker();
  const audioPrefetch = usePageAudioPrefetch(listWordAudioItems(detail), accessToken);

  // "||" passes over empty strings as well as missing values: with infinitive '' and headword
  // 'дом' the result comes from 'дом'.
  const headword = removeStressMarks(detail.infinitive || detail.headword || detail.lemma);
  // May be undefined. An external dictionary is then searched for the headword, and otherwise for
  // the surface of the looked-up form.
  const lookupFormDisplay = buildLookupFormDisplay(detail, lookupForm, headword);
  // Whatever is left is shown as it came, with its text as the React key. If only hidden notices
  // were present, the card is not drawn.
  const warnings = detail.warnings.filter((warning) => !HIDDEN_WARNINGS.includes(warning));

  // The context surrounds the whole column, so nested text can read the flag without each tab
  // passing it on. The source's label is found with "!" because the state can only hold values
  // from DETAIL_SOURCE_TABS.
  return (
    <WordActionsContext value={enableWordActions}>
      <View style={styles.column}>
        <HeadwordCard
          detail={detail}
          headword={headword}
          lookupForm={lookupFormDisplay}
          vocab={vocab}
          audioPrefetch={audioPrefetch}
          onReportCorrection={onReportCorrection}
        />
        <GlassSegmentedControl items={DETAIL_SOURCE_TABS} selectedValue={source} onChange={setSource} />
        {source === 'local' ? (
          <LocalDictionaryDetailTabs
            detail={detail}
            aiExplanation={aiExplanation}
            audioPrefetch={audioPrefetch}
          />
        ) : (
          <ExternalDictionaryFrame
            title={DETAIL_SOURCE_TABS.find(({ value }) => value === source)!.label}
            url={externalDictionarySources[source].buildUrl(lookupFormDisplay?.surface ?? headword)}
          />
        )}
        {warnings.length > 0 && (
          <CardSurface icon={TriangleAlert} title="数据提示">
            {warnings.map((warning) => (
              <Text key={warning} style={styles.warning}>
                {warning}
              </Text>
            ))}
          </CardSurface>
        )}
      </View>
    </WordActionsContext>
  );
}

type LocalDictionaryDetailTabsProps = {
  detail: GrammarStructuredDetail;
  aiExplanation: AiExplanationState;
  audioPrefetch: PageAudioPrefetchManager;
};

/**
 * Mounts only the chosen tab's content, so state inside a tab is lost on leaving it. This
 * component itself unmounts when an external source is chosen, and coming back starts at
 * 'definitions' again.
 */
function LocalDictionaryDetailTabs({ detail, aiExplanation, audioPrefetch }: LocalDictionaryDetailTabsProps) {
  const [tab, setTab] = useState<(typeof DETAIL_CONTENT_TABS)[number]['value']>('definitions');
  return (
    <View style={styles.column}>
      <GlassSegmentedControl items={DETAIL_CONTENT_TABS} selectedValue={tab} onChange={setTab} />
      {tab === 'definitions' && <DefinitionTabContent {...detail} aiExplanation={aiExplanation} />}
      {tab === 'forms' && <InflectionTabContent {...detail} />}
      {tab === 'phrases' && (
        <RelatedVocabularyTabContent
          {...detail}
          aiExplanation={aiExplanation}
          audioPrefetch={audioPrefetch}
        />
      )}
      {tab === 'aiExplanation' && <AiExplanationSection state={aiExplanation} />}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 8 },
  warning: { fontSize: 13, lineHeight: 19, color: colors.espressoSoft },
});
