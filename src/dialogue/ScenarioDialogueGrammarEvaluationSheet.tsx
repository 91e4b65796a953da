import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AppBottomSheet } from '@/ui/layers/AppBottomSheet';
import { colors, radii, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { StaticSelectableText } from '@/ui/text/StaticSelectableText';
import type { ScenarioDialogueGrammarEvaluation } from './dialogueRecords';

type ScenarioDialogueGrammarEvaluationSheetProps = {
  visible: boolean;
  onClose: () => void;
  result?: ScenarioDialogueGrammarEvaluation;
  sourceText: string;
};

export function ScenarioDialogueGrammarEvaluationSheet({
  visible,
  onClose,
  result,
  sourceText,
}: ScenarioDialogueGrammarEvaluationSheetProps) {
  return (
    <AppBottomSheet
      label="智能修正结果"
      visible={visible}
      onClose={onClose}
      snapPoints={['72%']}
      backgroundColor={colors.ceramic}
      contentBottomPadding={16}
      contentContainerStyle={styles.content}
    >
      <View style={styles.header}>
        <Heading style={styles.title}>智能修正结果</Heading>
        <StaticSelectableText text={sourceText} style={styles.source} />
      </View>
      {result && <ScenarioDialogueGrammarEvaluationResult result={result} />}
    </AppBottomSheet>
  );
}

const FIT_LABELS = { aligned: '符合语境：', partially_aligned: '部分符合：', misaligned: '偏离语境：' };

function ScenarioDialogueGrammarEvaluationResult({ result }: { result: ScenarioDialogueGrammarEvaluation }) {
  const { isCorrect, correctedText, errorDetails, contextFit, contextAnalysisZh } = result;
  const { suggestedReplyRussian, improvementSuggestionsZh } = result;
  // Not every server can judge every sentence: then it neither calls it right nor finds anything wrong.
  const isJudged = isCorrect || Boolean(correctedText) || errorDetails.length > 0;
  const isFine = isCorrect && contextFit === 'aligned';
  return (
    <View style={[styles.panel, isJudged && (isFine ? styles.finePanel : styles.wantingPanel)]}>
      <Section title="智能修正">
        <StaticSelectableText
          text={
            isCorrect
              ? '原句语法正确，无需修正。'
              : isJudged
                ? (correctedText ?? '')
                : '这句话没有核对过，不能判断对错。'
          }
          style={styles.russian}
        />
      </Section>
      <Divider />
      <Section title="语境理解">
        <StaticSelectableText text={FIT_LABELS[contextFit] + contextAnalysisZh} style={styles.text} />
      </Section>
      {suggestedReplyRussian ? (
        <Section title="建议回答">
          <StaticSelectableText text={suggestedReplyRussian} style={styles.russian} />
        </Section>
      ) : null}
      <Divider />
      <Section title="详细错误列表">
        {errorDetails.length === 0 && (
          <StaticSelectableText text={isJudged ? '未发现语法错误。' : '没有核对语法。'} style={styles.text} />
        )}
        {errorDetails.map(({ originalText, correctedText: correction, explanationZh }, place) => (
          <View key={place}>
            <Text selectable style={styles.correction}>
              <Text style={styles.wrong}>{originalText}</Text>
              {' → '}
              <Text style={styles.right}>{correction}</Text>
            </Text>
            <StaticSelectableText text={explanationZh} style={styles.text} />
          </View>
        ))}
      </Section>
      <Divider />
      <Section title="改进建议">
        {improvementSuggestionsZh.map((suggestion, place) => (
          <StaticSelectableText
            key={place}
            text={improvementSuggestionsZh.length > 1 ? `${place + 1}. ${suggestion}` : suggestion}
            style={styles.text}
          />
        ))}
      </Section>
    </View>
  );
}

function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <>
      <Heading level={3} style={styles.sectionTitle}>
        {title}
      </Heading>
      {children}
    </>
  );
}

function Divider() {
  return <View style={styles.divider} />;
}

const styles = StyleSheet.create({
  content: { gap: 12 },
  header: { gap: 6, paddingRight: 44 },
  title: { ...typography.pageTitle, fontWeight: '900', color: colors.greenHouse },
  source: { ...typography.label, color: colors.espressoSoft },
  panel: {
    gap: 2,
    padding: 12,
    borderWidth: 1,
    borderColor: colors.clayLine,
    borderRadius: radii.card,
    backgroundColor: colors.foam,
  },
  finePanel: { borderColor: 'rgba(0,117,74,0.22)', backgroundColor: 'rgba(0,117,74,0.07)' },
  wantingPanel: { borderColor: colors.dangerLine, backgroundColor: colors.dangerWash },
  sectionTitle: { fontSize: 11, lineHeight: 16, fontWeight: '900', color: colors.greenHouse },
  russian: { ...typography.label, fontWeight: '700', color: colors.espresso },
  text: { ...typography.meta, fontWeight: '600', color: colors.espressoSoft },
  correction: { ...typography.meta, fontWeight: '700', color: colors.espressoSoft },
  wrong: { color: colors.danger, textDecorationLine: 'line-through' },
  right: { color: colors.greenQuiet },
  divider: {
    height: StyleSheet.hairlineWidth,
    marginVertical: 4,
    backgroundColor: 'rgba(30,57,50,0.12)',
  },
});
