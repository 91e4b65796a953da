import type { ExamPaperAttempt } from '../examPaperRecords';
import { ArticleFrame, type ArticleRendererProps } from './ArticleFrame';
import type { ClozeArticle } from './articles';
import { attemptOutcome, describeSolution, findOwnAttempts, rewriteGradingWords } from './attemptOutcome';
import { InlineChoiceBlank, type InlineChoiceBlankProps } from './InlineChoiceBlank';
import { ResultBlock, ResultNote } from './ResultCard';

type ClozeArticleRendererProps = ArticleRendererProps &
  Pick<InlineChoiceBlankProps, 'onQuestionView'> & {
    article: ClozeArticle;
    onOpenQuestion: (questionId: string) => void;
  };

/** A text in whose gaps one option each is chosen. */
export function ClozeArticleRenderer({
  article,
  questions,
  questionNumber,
  translation,
  answers,
  disabled,
  indentFirstLine,
  submission,
  onQuestionView,
  onOpenQuestion,
}: ClozeArticleRendererProps) {
  const attempts = findOwnAttempts(submission, questions);

  function renderExplanation(attempt: ExamPaperAttempt, groupTitle: string) {
    const { paperQuestionId, explanation, feedback } = attempt;
    const ownFeedback = feedback && feedback !== groupTitle ? feedback : undefined;
    const isNews = ['incorrect', 'unanswered'].includes(attemptOutcome(attempt));
    if (!isNews && !explanation && !ownFeedback) return null;

    const question = questions.find(({ id }) => id === paperQuestionId);
    const notes = [
      describeSolution(question, attempt),
      ownFeedback && rewriteGradingWords(ownFeedback),
      explanation,
    ];
    return (
      <ResultBlock key={paperQuestionId} title={question?.prompt ?? '答案解析'}>
        {notes.map((note, place) => (note ? <ResultNote key={place} text={note} /> : null))}
      </ResultBlock>
    );
  }

  return (
    <ArticleFrame
      questionNumber={questionNumber}
      translation={translation}
      attempts={attempts}
      renderExplanations={(own, title) => own.map((attempt) => renderExplanation(attempt, title))}
    >
      <InlineChoiceBlank
        article={article}
        questions={questions}
        selectedOptionIdByQuestionId={Object.fromEntries(
          questions.map(({ id }) => [id, answers[id]?.selectedOptionId]),
        )}
        resultByQuestionId={Object.fromEntries(
          (attempts ?? []).map((attempt) => [attempt.paperQuestionId, attempt]),
        )}
        disabled={disabled}
        indentFirstLine={indentFirstLine}
        onPressQuestion={onOpenQuestion}
        onQuestionView={onQuestionView}
      />
    </ArticleFrame>
  );
}
