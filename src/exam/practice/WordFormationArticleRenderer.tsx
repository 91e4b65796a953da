import { ArticleFrame, type ArticleRendererProps } from './ArticleFrame';
import type { WordFormationArticle } from './articles';
import { findOwnAttempts } from './attemptOutcome';
import { InlineFillBlank } from './InlineFillBlank';
import type { AnswerDrafts } from './practiceAnswers';
import { ResultNote } from './ResultCard';

type WordFormationArticleRendererProps = ArticleRendererProps & {
  article: WordFormationArticle;
  onChange: (update: (answers: AnswerDrafts) => AnswerDrafts) => void;
};

/** A text into whose gaps the right forms of words are written. */
export function WordFormationArticleRenderer({
  article: { template, blanks, questionIdByBlankId },
  questions,
  questionNumber,
  translation,
  answers,
  disabled,
  indentFirstLine,
  submission,
  onChange,
}: WordFormationArticleRendererProps) {
  const attempts = findOwnAttempts(submission, questions);
  const ownerOf = (blankId: string) => questionIdByBlankId[blankId] ?? '';

  /** From then on, every question of the article has an answer with all of its gaps. */
  function writeAnswers(present: AnswerDrafts, values: Record<string, string>): AnswerDrafts {
    const written = { ...present };
    for (const { id } of blanks) {
      const answer = written[ownerOf(id)];
      written[ownerOf(id)] = { ...answer, blanks: { ...answer?.blanks, [id]: values[id] ?? '' } };
    }
    return written;
  }

  return (
    <ArticleFrame
      questionNumber={questionNumber}
      translation={translation}
      attempts={attempts}
      renderExplanations={(own) =>
        own.map(({ paperQuestionId, explanation }) =>
          explanation ? <ResultNote key={paperQuestionId} text={explanation} /> : null,
        )
      }
    >
      <InlineFillBlank
        hasGivenWords
        question={{ prompt: template, promptTemplate: template, blanks }}
        value={Object.fromEntries(blanks.map(({ id }) => [id, answers[ownerOf(id)]?.blanks?.[id] ?? '']))}
        disabled={disabled}
        indentFirstLine={indentFirstLine}
        result={attempts && { blankDetails: attempts.flatMap(({ blankDetails }) => blankDetails ?? []) }}
        onChange={(values) => onChange((present) => writeAnswers(present, values))}
      />
    </ArticleFrame>
  );
}
