import Volume2 from 'lucide-react-native/icons/volume-2';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { PageAudioItem } from '@/audio/pageAudioItems';
import { usePageAudioPrefetch } from '@/audio/usePageAudioPrefetch';
import { useSpeechButton } from '@/audio/useSpeechButton';
import { useAsker } from '@/session/asker';
import { colors, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { SelectableBodyText } from '@/ui/text/StaticSelectableText';
import { useDictionaryDetailSheet } from '../detailSheet/dictionaryDetailSheet';
import { removeStressMarks } from '../entryTexts/stressMarks';
import { TappableRussianText } from '../TappableRussianText';
import { CardShell } from '../wordDetail/cards';
import { RoundIconButton } from '../wordDetail/RoundIconButton';
import type { GrammarGuideExample, GrammarGuidePoint } from './grammarGuideRecords';
import { holdEndings } from './holdEndings';

/** Sentences to read, to hear and to look up word by word. */
export function GrammarExamples({ point: { id, examples } }: { point: GrammarGuidePoint }) {
  const { accessToken } = useAsker();
  const manager = usePageAudioPrefetch(
    examples.map((example) => buildExampleAudioItem(id, example)),
    accessToken,
  );
  const { status, speak } = useSpeechButton({ manager });
  const [spokenOrder, setSpokenOrder] = useState<number>();

  const speakExample = (example: GrammarGuideExample) => {
    // Until the sentence asked for can be heard, it is the only one.
    if (status === 'loading') return;
    setSpokenOrder(example.sortOrder);
    speak(example.russianText, buildExampleAudioItem(id, example));
  };

  return (
    <>
      <View style={styles.head}>
        <Heading style={styles.title}>例句精读</Heading>
        <Text style={styles.count}>{`${examples.length} 句`}</Text>
      </View>
      {examples.map((example) => (
        <ExampleCard
          key={example.sortOrder}
          example={example}
          speechStatus={example.sortOrder === spokenOrder ? status : 'idle'}
          onSpeak={() => speakExample(example)}
        />
      ))}
    </>
  );
}

type ExampleCardProps = {
  example: GrammarGuideExample;
  speechStatus: ReturnType<typeof useSpeechButton>['status'];
  onSpeak: () => void;
};

function ExampleCard({ example, speechStatus, onSpeak }: ExampleCardProps) {
  const { openDictionaryDetail } = useDictionaryDetailSheet();
  return (
    <CardShell>
      <View style={styles.sentence}>
        <View style={styles.fill}>
          <TappableRussianText
            text={example.russianText}
            describePress={(word) => `查看单词 ${word}`}
            onWordPress={(word) => openDictionaryDetail({ q: removeStressMarks(word) })}
            style={styles.russian}
          />
        </View>
        <RoundIconButton
          label="播放例句"
          glyph={Volume2}
          iconSize={18}
          isActive={speechStatus === 'speaking'}
          isBusy={speechStatus === 'loading'}
          onPress={onSpeak}
        />
      </View>
      <View style={styles.notes}>
        <SelectableBodyText text={example.chineseText} style={styles.chinese} />
        <SelectableBodyText text={holdEndings(example.analysis)} style={styles.analysis} />
      </View>
    </CardShell>
  );
}

function buildExampleAudioItem(pointId: string, { sortOrder }: GrammarGuideExample): PageAudioItem {
  const key = `grammar:${pointId}:${sortOrder}`;
  const descriptor = { sourceType: 'grammar_guide_example', pointId, sortOrder } as const;
  return { requestKey: key, cacheKey: key, descriptor, priority: 'page' };
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'baseline', marginTop: spacing.group },
  title: { ...typography.sectionTitle, flex: 1, fontWeight: '700', color: colors.greenHouse },
  count: { ...typography.label, color: colors.espressoSoft },
  sentence: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.card },
  fill: { flex: 1 },
  russian: { fontSize: 18, lineHeight: 27, fontWeight: '600', color: colors.espresso },
  notes: { gap: spacing.inline },
  chinese: { ...typography.cardTitle, color: colors.espresso },
  analysis: { ...typography.label, color: colors.espressoSoft },
});
