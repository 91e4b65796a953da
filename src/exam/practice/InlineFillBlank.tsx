import { createContext, use, useState } from 'react';
import { StyleSheet, Text, TextInput, View } from 'react-native';

import { focusTextInput } from '@/platform/focusTextInput';
import { colors, radii, typography } from '@/ui/designTokens';
import type { ExamPaperAttempt, ExamPaperQuestion, ExamPaperQuestionBlank } from '../examPaperRecords';
import { judgedGapLooks } from './exerciseStyles';
import { INLINE_HEIGHT, inlineStyles, InlineText, InlineWord } from './InlineText';
import { writeBlankToken } from './inlineTemplate';

type InlineFillBlankProps = {
  question: Pick<ExamPaperQuestion, 'prompt' | 'promptTemplate' | 'blanks'>;
  /** By the blank's id. */
  value: Record<string, string>;
  disabled: boolean;
  indentFirstLine?: boolean;
  /** A placeholder is the word to be changed: it stays beside what is written. */
  hasGivenWords: boolean;
  result?: Pick<ExamPaperAttempt, 'blankDetails'>;
  onChange: (value: Record<string, string>) => void;
};

/** A gap is as wide as its text, between these bounds. */
const INLINE_BLANK_MIN_WIDTH = 88;
const INLINE_BLANK_MAX_WIDTH = 240;

type FillBlanks = Omit<InlineFillBlankProps, 'question' | 'indentFirstLine'> & {
  blanks: ExamPaperQuestionBlank[];
  fields: ReturnType<typeof createFields>;
};

/** Leads from one gap to the next. */
function createFields() {
  const inputs = new Map<number, TextInput | null>();
  return {
    set: (place: number, input: TextInput | null) => void inputs.set(place, input),
    focus(place: number) {
      const input = inputs.get(place);
      if (input) focusTextInput(input);
    },
  };
}

const FillBlanksContext = createContext<FillBlanks | null>(null);

/** A text whose gaps are written into. */
export function InlineFillBlank({
  question: { prompt, promptTemplate, blanks },
  indentFirstLine = false,
  ...answer
}: InlineFillBlankProps) {
  const [fields] = useState(createFields);
  const shownBlanks = blanks ?? [];
  const rejected = answer.result?.blankDetails?.filter(({ accepted }) => !accepted) ?? [];
  return (
    <View style={styles.exercise}>
      <FillBlanksContext value={{ ...answer, blanks: shownBlanks, fields }}>
        <InlineText
          template={promptTemplate?.trim() || prompt}
          indentFirstLine={indentFirstLine}
          Blank={FillBlank}
        />
      </FillBlanksContext>
      {rejected.map(({ blankId, expectedAnswers }) => (
        <Text key={blankId} selectable style={styles.reference}>
          {`第 ${shownBlanks.find(({ id }) => id === blankId)?.ordinal ?? '?'} 空参考：${expectedAnswers.join(' / ')}`}
        </Text>
      ))}
    </View>
  );
}

function FillBlank({ blankKey }: { blankKey: string }) {
  const answer = use(FillBlanksContext);
  const [isFocused, setIsFocused] = useState(false);
  const place = answer ? answer.blanks.findLastIndex(({ key }) => key === blankKey) : -1;
  const blank = answer?.blanks[place];
  if (!answer || !blank) return <InlineWord>{writeBlankToken(blankKey)}</InlineWord>;

  const { blanks, fields, value, disabled, hasGivenWords, result, onChange } = answer;
  const text = value[blank.id] ?? '';
  const placeholder = blank.placeholder ?? '';
  const accepted = result?.blankDetails?.find(({ blankId }) => blankId === blank.id)?.accepted;
  const isLast = place === blanks.length - 1;
  return (
    <View style={[inlineStyles.unit, styles.gap]}>
      <View
        style={[
          styles.blank,
          blank.inputWidth ? { width: blank.inputWidth, maxWidth: '100%' } : styles.growing,
        ]}
      >
        {/* It gives the gap its width in the frame of the key press. */}
        <Text aria-hidden numberOfLines={1} style={styles.measure}>
          {(text || placeholder || ' ').replaceAll(' ', '\u00a0')}
        </Text>
        <TextInput
          ref={(input) => fields.set(place, input)}
          aria-label={[`第 ${blank.ordinal} 空`, placeholder].filter(Boolean).join('，')}
          value={text}
          editable={!disabled}
          placeholder={placeholder}
          placeholderTextColor="rgba(0,0,0,0.34)"
          autoCapitalize="none"
          autoCorrect={false}
          hitSlop={{ top: 7, bottom: 7, left: 4, right: 4 }}
          returnKeyType={isLast ? 'done' : 'next'}
          submitBehavior={isLast ? 'blurAndSubmit' : 'submit'}
          blurOnSubmit={isLast} // For browsers, which don't know the line above.
          onChangeText={(changed) => onChange({ ...value, [blank.id]: changed })}
          onSubmitEditing={() => fields.focus(place + 1)}
          onFocus={() => setIsFocused(true)}
          onBlur={() => setIsFocused(false)}
          style={[
            styles.input,
            isFocused && styles.focused,
            accepted === true && styles.accepted,
            accepted === false && styles.rejected,
          ]}
        />
      </View>
      {hasGivenWords && text && placeholder ? <InlineWord>{`(${placeholder})`}</InlineWord> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  exercise: { gap: 6 },
  /** A long word goes below its gap. */
  gap: { flexWrap: 'wrap' },
  blank: { justifyContent: 'center', flexShrink: 1, minHeight: INLINE_HEIGHT, marginHorizontal: 3 },
  growing: {
    minWidth: INLINE_BLANK_MIN_WIDTH,
    maxWidth: INLINE_BLANK_MAX_WIDTH,
    paddingHorizontal: 12,
  },
  measure: { fontSize: 15, lineHeight: 21, opacity: 0 },
  input: {
    position: 'absolute',
    top: 0,
    left: 0,
    width: '100%',
    height: '100%',
    paddingHorizontal: 6,
    paddingVertical: 0,
    borderColor: colors.greenQuiet,
    borderRadius: radii.small,
    borderWidth: 1.5,
    color: colors.greenHouse,
    fontSize: 15,
    fontWeight: '600',
    lineHeight: 21,
    textAlign: 'center',
    textAlignVertical: 'center',
  },
  focused: { borderColor: colors.greenDeep, borderWidth: 2 },
  accepted: judgedGapLooks.correct,
  rejected: judgedGapLooks.incorrect,
  reference: { ...typography.meta, color: colors.danger, fontWeight: '700' },
});
