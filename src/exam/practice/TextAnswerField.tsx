import type { ReactNode } from 'react';
import { StyleSheet, Text, TextInput, View } from 'react-native';

import { colors, radii, spacing } from '@/ui/designTokens';
import { StaticSelectableText } from '@/ui/text/StaticSelectableText';
import { UNCORRECTED } from '@/ui/uncorrected';
import { exerciseStyles } from './exerciseStyles';
import type { QuestionAnswerProps } from './questionKinds';

export function TranslationAnswerEditor(answer: QuestionAnswerProps) {
  return <TextAnswerField {...answer} label="你的译文" placeholder="请输入你的翻译…" />;
}

/** Spoken answers are typed. */
export function SpeakingAnswerEditor(answer: QuestionAnswerProps) {
  return <TextAnswerField {...answer} label="你的口语回答" placeholder="请输入你的口语回答" />;
}

type TextAnswerFieldProps = Pick<QuestionAnswerProps, 'value' | 'disabled' | 'result' | 'onChange'> & {
  label: string;
  placeholder: string;
  minHeight?: number;
  /** Beside the label. */
  action?: ReactNode;
  /** Below the field. */
  children?: ReactNode;
};

/** An answer of several lines. */
export function TextAnswerField({
  label,
  placeholder,
  value,
  disabled,
  result,
  minHeight = 112,
  action,
  children,
  onChange,
}: TextAnswerFieldProps) {
  const text = value?.text ?? '';
  return (
    <View style={exerciseStyles.card}>
      <View style={styles.head}>
        <Text style={exerciseStyles.label}>{label}</Text>
        {action}
      </View>
      {result ? (
        // All of it can be read without scrolling.
        <StaticSelectableText text={text || '未作答'} style={text ? exerciseStyles.text : styles.missing} />
      ) : (
        <TextInput
          aria-label={label}
          multiline
          // What is graded is the learner's own spelling.
          {...UNCORRECTED}
          editable={!disabled}
          value={text}
          placeholder={placeholder}
          placeholderTextColor={colors.espressoSoft}
          onChangeText={(changed) => onChange({ text: changed })}
          style={[styles.field, { minHeight }]}
        />
      )}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  field: {
    padding: spacing.card,
    backgroundColor: colors.neutralCool,
    borderColor: colors.clayLine,
    borderRadius: radii.control,
    borderWidth: 1,
    color: colors.espresso,
    fontSize: 16,
    lineHeight: 26,
    textAlignVertical: 'top',
  },
  missing: { ...exerciseStyles.text, color: colors.espressoSoft },
});
