import { StyleSheet, Text, View } from 'react-native';

import { StaticSelectableText } from '@/ui/text/StaticSelectableText';
import { exerciseStyles } from './exerciseStyles';
import { indentExerciseParagraphs } from './inlineTemplate';
import { QuestionHeading } from './QuestionHeading';
import { getQuestionKind, type QuestionAnswerProps } from './questionKinds';
import { QuestionResult } from './QuestionResult';
import { TranslationDisclosure } from './TextDisclosure';

type QuestionRendererProps = QuestionAnswerProps & { questionNumber: string; isAsked: boolean };

/** What is asked, the learner's answer, and what came of it. */
export function QuestionRenderer({ questionNumber, isAsked, ...answer }: QuestionRendererProps) {
  const { question, indentFirstLine, result } = answer;
  const { prompt, promptTranslation, questionType } = question;
  const { Answer } = getQuestionKind(questionType);
  return (
    <>
      <View style={exerciseStyles.card}>
        <QuestionHeading number={questionNumber} />
        <StaticSelectableText
          text={indentFirstLine ? indentExerciseParagraphs(prompt) : prompt}
          style={exerciseStyles.text}
        />
        {promptTranslation ? <TranslationDisclosure text={promptTranslation} /> : null}
        {!isAsked && <Text style={exerciseStyles.label}>本小题不在错题本中，无需重做。</Text>}
      </View>
      <View style={!isAsked && styles.notAsked}>
        <Answer {...answer} disabled={answer.disabled || !isAsked} />
      </View>
      {result && <QuestionResult question={question} attempt={result} />}
    </>
  );
}

const styles = StyleSheet.create({ notAsked: { opacity: 0.55 } });
