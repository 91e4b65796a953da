import { createContext, use } from 'react';
import { Pressable, StyleSheet, Text, type View } from 'react-native';

import { colors, radii, spacing } from '@/ui/designTokens';
import type { ExamPaperAttempt, ExamPaperQuestion } from '../examPaperRecords';
import { judgedGapLooks } from './exerciseStyles';
import { type ClozeArticle, formatClozeOptionLabel } from './articles';
import { INLINE_HEIGHT, InlineText, InlineWord } from './InlineText';

export type InlineChoiceBlankProps = {
  article: ClozeArticle;
  questions: ExamPaperQuestion[];
  /** Both by the question's id. */
  selectedOptionIdByQuestionId: Record<string, string | undefined>;
  resultByQuestionId: Record<string, ExamPaperAttempt | undefined>;
  disabled: boolean;
  indentFirstLine?: boolean;
  onPressQuestion: (questionId: string) => void;
  /** Tells where a question's gap is, and that it is gone. */
  onQuestionView: (questionId: string, view: View | null) => void;
};

const ChoiceBlanksContext = createContext<Omit<InlineChoiceBlankProps, 'indentFirstLine'> | null>(null);

/** A text whose gaps show the options chosen for them. */
export function InlineChoiceBlank({ indentFirstLine = false, ...blanks }: InlineChoiceBlankProps) {
  return (
    <ChoiceBlanksContext value={blanks}>
      <InlineText template={blanks.article.template} indentFirstLine={indentFirstLine} Blank={ChoiceBlank} />
    </ChoiceBlanksContext>
  );
}

function ChoiceBlank({ blankKey }: { blankKey: string }) {
  const blanks = use(ChoiceBlanksContext);
  const questionId = blanks?.article.questionIdByBlankKey[blankKey];
  const question = blanks?.questions.find(({ id }) => id === questionId);
  if (!blanks || !question) return <InlineWord>{`(${blankKey})_____`}</InlineWord>;

  const { disabled, selectedOptionIdByQuestionId, resultByQuestionId, onPressQuestion, onQuestionView } =
    blanks;
  const { id, options } = question;
  const label = formatClozeOptionLabel(
    options?.find((option) => option.id === selectedOptionIdByQuestionId[id]),
  );
  const correctness = resultByQuestionId[id]?.correctness;
  return (
    <Pressable
      ref={(view) => onQuestionView(id, view)}
      role="button"
      aria-label={`第 ${blankKey} 空，${label || '未选择'}`}
      disabled={disabled}
      hitSlop={{ top: 8, bottom: 8, left: 4, right: 4 }}
      onPress={() => onPressQuestion(id)}
      style={({ pressed }) => [
        styles.blank,
        label !== '' && styles.answered,
        correctness && styles[correctness],
        pressed && styles.pressed,
        disabled && styles.disabled,
      ]}
    >
      <Text style={label ? styles.label : styles.placeholder}>{label || `(${blankKey}) 请选择`}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  blank: {
    justifyContent: 'center',
    flexShrink: 1,
    minHeight: INLINE_HEIGHT,
    marginHorizontal: 3,
    paddingHorizontal: spacing.group,
    borderColor: colors.greenQuiet,
    borderRadius: radii.small,
    borderWidth: 1.5,
  },
  answered: { backgroundColor: colors.greenMist },
  ...judgedGapLooks,
  pressed: { opacity: 0.72 },
  disabled: { opacity: 0.88 },
  label: { color: colors.greenHouse, fontSize: 14, fontWeight: '700', lineHeight: 20, textAlign: 'center' },
  placeholder: { color: colors.espressoSoft, fontSize: 13, lineHeight: 20, textAlign: 'center' },
});
