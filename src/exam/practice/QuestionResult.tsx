import { Text } from 'react-native';

import { EXAM_PAPER_MISSING_REFERENCE_ANSWER_FEEDBACK, isSubjectiveQuestionType } from '@/contracts';
import { StaticSelectableText } from '@/ui/text/StaticSelectableText';
import type { ExamPaperAttempt, ExamPaperQuestion } from '../examPaperRecords';
import {
  ATTEMPT_OUTCOME_LABELS,
  attemptOutcome,
  describeSolution,
  rewriteGradingWords,
} from './attemptOutcome';
import { exerciseStyles } from './exerciseStyles';
import { indentExerciseParagraphs } from './inlineTemplate';
import { getQuestionKind } from './questionKinds';
import { ResultBlock, ResultCard, ResultNote } from './ResultCard';

type QuestionResultProps = { question: ExamPaperQuestion; attempt: ExamPaperAttempt };

export function QuestionResult({ question, attempt }: QuestionResultProps) {
  const { questionType } = question;
  const { correctness, explanation, feedback, gradingStatus, score } = attempt;
  const kind = getQuestionKind(questionType);
  const outcome = attemptOutcome(attempt);
  const references = attempt.referenceAnswers ?? [];
  const title =
    outcome === 'ungraded' && references.length > 0 ? '没有评分' : ATTEMPT_OUTCOME_LABELS[outcome];
  const isJudged = gradingStatus === 'completed' && Boolean(correctness);
  const solution = describeSolution(question, attempt);

  return (
    <ResultCard outcome={outcome} title={title}>
      {typeof score === 'number' && <Text style={exerciseStyles.score}>{`智能评分：${score} / 100`}</Text>}
      {feedback && feedback !== title ? <ResultNote text={rewriteGradingWords(feedback)} /> : null}
      {isSubjectiveQuestionType(questionType) && isJudged && references.length === 0 && (
        <ResultNote text={EXAM_PAPER_MISSING_REFERENCE_ANSWER_FEEDBACK} />
      )}
      {references.length > 0 && (
        <ResultBlock title={kind.referencesTitle ?? '参考答案'}>
          {references.map(({ text, translation }, place) => (
            <ReferenceAnswer key={place} text={text} translation={translation} />
          ))}
        </ResultBlock>
      )}
      {explanation || (kind.hasOptions && outcome !== 'ungraded') ? (
        <ResultBlock title="答案解析">
          {kind.hasOptions && solution ? <ResultNote text={solution} /> : null}
          <ResultNote text={explanation || '本题暂无文字解析。'} />
        </ResultBlock>
      ) : null}
    </ResultCard>
  );
}

function ReferenceAnswer({ text, translation }: { text: string; translation?: string | null }) {
  return (
    <>
      <StaticSelectableText text={indentExerciseParagraphs(text)} style={exerciseStyles.text} />
      {translation ? (
        <>
          <Text style={exerciseStyles.label}>译文</Text>
          <ResultNote text={indentExerciseParagraphs(translation)} />
        </>
      ) : null}
    </>
  );
}
