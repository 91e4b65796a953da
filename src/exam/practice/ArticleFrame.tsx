import type { ReactNode } from 'react';
import { View } from 'react-native';

import type { ExamPaperAttempt, ExamPaperQuestion, ExamPaperSubmission } from '../examPaperRecords';
import { ATTEMPT_OUTCOME_LABELS, groupOutcome } from './attemptOutcome';
import { exerciseStyles } from './exerciseStyles';
import type { AnswerDrafts } from './practiceAnswers';
import { QuestionHeading } from './QuestionHeading';
import { ResultCard } from './ResultCard';
import { TranslationDisclosure } from './TextDisclosure';

/** What every article needs that is answered within its text. */
export type ArticleRendererProps = {
  questions: ExamPaperQuestion[];
  questionNumber: string;
  translation?: string | null;
  answers: AnswerDrafts;
  disabled: boolean;
  indentFirstLine: boolean;
  submission?: ExamPaperSubmission | null;
};

type ArticleFrameProps = Pick<ArticleRendererProps, 'questionNumber' | 'translation'> & {
  /** Of this article's questions; none before they are sent. */
  attempts: ExamPaperAttempt[] | undefined;
  renderExplanations: (attempts: ExamPaperAttempt[], title: string) => ReactNode;
  children: ReactNode;
};

/** The text with its gaps, its translation, and one result for all answers. */
export function ArticleFrame({
  questionNumber,
  translation,
  attempts,
  renderExplanations,
  children,
}: ArticleFrameProps) {
  const outcome = groupOutcome(attempts ?? []);
  const title = outcome === 'unanswered' ? '已提交 · 未答题不计分' : ATTEMPT_OUTCOME_LABELS[outcome];
  return (
    <>
      <View style={exerciseStyles.card}>
        <QuestionHeading number={questionNumber} />
        {children}
        {translation ? <TranslationDisclosure text={translation} /> : null}
      </View>
      {attempts && (
        <ResultCard outcome={outcome} title={title}>
          {renderExplanations(attempts, title)}
        </ResultCard>
      )}
    </>
  );
}
