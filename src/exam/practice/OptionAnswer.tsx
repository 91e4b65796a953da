import { StyleSheet, Text, View } from 'react-native';

import { colors, spacing, typography } from '@/ui/designTokens';
import { OptionCard } from '@/ui/OptionCard';
import type { QuestionAnswerProps } from './questionKinds';

/** One of several options. */
export function OptionAnswer({ question, value, disabled, result, onChange }: QuestionAnswerProps) {
  const options = question.options ?? [];
  const { optionDetail, correctness } = result ?? {};
  const sentOptionId = optionDetail?.selectedOptionId;
  const getFeedback = (optionId: string) => {
    if (optionId === value?.selectedOptionId && correctness === 'incorrect') return 'incorrect';
    return optionId === optionDetail?.correctOptionId ? 'correct' : 'neutral';
  };
  return (
    <View style={styles.options}>
      {options.map(({ id, optionKey, text }) => (
        <OptionCard
          key={id}
          optionKey={optionKey}
          primaryText={text}
          isSelected={id === value?.selectedOptionId}
          feedback={getFeedback(id)}
          disabled={disabled}
          onPress={() => onChange({ selectedOptionId: id })}
        />
      ))}
      {sentOptionId && !options.some(({ id }) => id === sentOptionId) ? (
        <Text style={styles.note}>你作答时选择的原选项已不存在</Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  options: { gap: spacing.group },
  note: { ...typography.label, color: colors.danger },
});
