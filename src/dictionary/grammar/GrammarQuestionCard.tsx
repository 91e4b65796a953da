import CircleCheck from 'lucide-react-native/icons/circle-check';
import CircleX from 'lucide-react-native/icons/circle-x';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { SelectableBodyText } from '@/ui/text/StaticSelectableText';
import type { GrammarGuideAnswerResult, GrammarGuideQuizQuestion } from './grammarGuideRecords';
import { holdEndings } from './holdEndings';

type GrammarQuestionCardProps = {
  question: GrammarGuideQuizQuestion;
  /** The graded answer: from then on the options are locked. */
  result: GrammarGuideAnswerResult | undefined;
  chosenOptionId: string | number | undefined;
  onChoose: (optionId: string | number) => void;
};

export function GrammarQuestionCard({
  question,
  result,
  chosenOptionId,
  onChoose,
}: GrammarQuestionCardProps) {
  // The first answer counts: where its grade was lost on the way, the learner may have chosen another one since.
  const selectedOptionId = result ? result.selectedOptionId : chosenOptionId;
  return (
    <View style={styles.card}>
      <Text style={styles.prompt}>{question.prompt}</Text>
      <View role="radiogroup" aria-label={question.prompt} style={styles.options}>
        {question.options.map(({ optionId, optionKey, text }) => {
          const isSelected = selectedOptionId === optionId;
          return (
            <QuizOption
              key={optionId}
              label={optionKey}
              text={text}
              selected={isSelected}
              correct={result?.correctOptionId === optionId}
              incorrect={isSelected && result?.correct === false}
              disabled={result !== undefined}
              onPress={() => onChoose(optionId)}
            />
          );
        })}
      </View>
      {result && <ResultCard result={result} />}
    </View>
  );
}

const OPTION_LOOKS = {
  correct: { line: colors.greenQuiet, fill: colors.greenMist, remark: '，正确答案' },
  incorrect: { line: colors.danger, fill: colors.dangerMist, remark: '，答错了' },
  selected: { line: colors.gold, fill: colors.goldLightest, remark: '' },
  none: { line: colors.clayLine, fill: colors.foam, remark: '' },
} as const;

type QuizOptionProps = {
  label: string;
  text: string;
  selected: boolean;
  correct: boolean;
  incorrect: boolean;
  disabled: boolean;
  onPress: () => void;
};

function QuizOption({ label, text, selected, correct, incorrect, disabled, onPress }: QuizOptionProps) {
  const state = correct ? 'correct' : incorrect ? 'incorrect' : selected ? 'selected' : 'none';
  const { line, fill, remark } = OPTION_LOOKS[state];
  return (
    <Pressable
      role="radio"
      aria-label={`${label} ${text}${remark}`}
      aria-checked={selected}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.option,
        { borderColor: line, backgroundColor: fill },
        disabled && styles.disabled,
        pressed && styles.pressed,
      ]}
    >
      <View style={[styles.badge, { borderColor: line }, state !== 'none' && { backgroundColor: line }]}>
        <Text style={[styles.badgeText, state !== 'none' && styles.markedBadgeText]}>{label}</Text>
      </View>
      <Text style={styles.optionText}>{text}</Text>
    </Pressable>
  );
}

function ResultCard({ result }: { result: GrammarGuideAnswerResult }) {
  const { correct, correctOptionText, answerExplanation } = result;
  return (
    <View aria-live="polite" style={[styles.result, !correct && styles.wrongResult]}>
      <View style={styles.resultHead}>
        <Icon
          glyph={correct ? CircleCheck : CircleX}
          size={20}
          color={correct ? colors.greenQuiet : colors.danger}
        />
        <Text style={[styles.resultTitle, !correct && styles.wrongResultTitle]}>
          {correct ? '回答正确' : `正确答案：${correctOptionText}`}
        </Text>
      </View>
      <SelectableBodyText text={holdEndings(answerExplanation)} style={styles.explanation} />
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: spacing.page,
    padding: spacing.page,
    borderRadius: radii.sheet,
    backgroundColor: colors.foam,
  },
  prompt: { fontSize: 18, lineHeight: 28, fontWeight: '700', color: colors.greenHouse },
  options: { gap: 10 },
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    minHeight: 52,
    paddingHorizontal: spacing.card,
    paddingVertical: spacing.group,
    borderWidth: 1,
    borderRadius: radii.card,
  },
  disabled: { opacity: 0.92 },
  pressed: pressedLooks.sunk,
  badge: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 28,
    height: 28,
    borderWidth: 1,
    borderRadius: radii.full,
  },
  badgeText: { ...typography.label, fontWeight: '700', color: colors.greenHouse },
  markedBadgeText: { color: colors.foam },
  optionText: { flex: 1, fontSize: 16, fontWeight: '400', lineHeight: 24, color: colors.espresso },
  result: {
    gap: spacing.group,
    padding: spacing.card,
    borderRadius: radii.card,
    backgroundColor: colors.greenMist,
  },
  wrongResult: { backgroundColor: colors.dangerMist },
  resultHead: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.group },
  resultTitle: { ...typography.cardTitle, flex: 1, fontWeight: '700', color: colors.greenHouse },
  wrongResultTitle: { color: colors.danger },
  explanation: { ...typography.body, color: colors.espresso },
});
