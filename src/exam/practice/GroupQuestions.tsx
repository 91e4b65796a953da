import { StyleSheet, View } from 'react-native';

import { spacing } from '@/ui/designTokens';
import type { ExamPaperPracticeGroupView, ExamPaperQuestion } from '../examPaperRecords';
import type { ClozeArticle, WordFormationArticle } from './articles';
import { ClozeArticleRenderer } from './ClozeArticleRenderer';
import type { AnswerDrafts, QuestionAnswerDraft } from './practiceAnswers';
import type { CorrectionContext } from './questionKinds';
import { type QuestionPlaces, toGapKey } from './questionPlaces';
import { QuestionRenderer } from './QuestionRenderer';
import { WordFormationArticleRenderer } from './WordFormationArticleRenderer';

type GroupQuestionsProps = {
  view: ExamPaperPracticeGroupView;
  /** For questions that stand within their text. */
  clozeArticle: ClozeArticle | null;
  wordFormationArticle: WordFormationArticle | null;
  answers: AnswerDrafts;
  /** The others are there to be read. */
  askedQuestions: ExamPaperQuestion[];
  disabled: boolean;
  indentFirstLine: boolean;
  correctionContext: CorrectionContext;
  places: QuestionPlaces;
  onAnswer: (questionId: string, answer: QuestionAnswerDraft) => void;
  onChangeAnswers: (update: (answers: AnswerDrafts) => AnswerDrafts) => void;
  onOpenGap: (questionId: string) => void;
};

/** The questions of a group: within their text, or one below the other. */
export function GroupQuestions({
  view,
  clozeArticle,
  wordFormationArticle,
  answers,
  askedQuestions,
  disabled,
  indentFirstLine,
  correctionContext,
  places,
  onAnswer,
  onChangeAnswers,
  onOpenGap,
}: GroupQuestionsProps) {
  const { group, groupIndex, latestSubmission, navigation } = view;
  const { questions, material } = group;
  const article = {
    questions,
    questionNumber: String(groupIndex + 1),
    translation: material.translation,
    answers,
    disabled,
    indentFirstLine,
    submission: latestSubmission,
  };

  if (clozeArticle || wordFormationArticle) {
    return (
      <View ref={(place) => questions.forEach(({ id }) => places.setView(id, place))} style={styles.question}>
        {clozeArticle && (
          <ClozeArticleRenderer
            {...article}
            article={clozeArticle}
            onOpenQuestion={onOpenGap}
            onQuestionView={(questionId, gap) => places.setView(toGapKey(questionId), gap)}
          />
        )}
        {wordFormationArticle && (
          <WordFormationArticleRenderer
            {...article}
            article={wordFormationArticle}
            onChange={onChangeAnswers}
          />
        )}
      </View>
    );
  }

  const describeNumber = (questionId: string, place: number) => {
    const item = navigation.find(({ paperQuestionId }) => paperQuestionId === questionId);
    if (item) return String(item.number);
    return questions.length > 1 ? `${groupIndex + 1}.${place + 1}` : String(groupIndex + 1);
  };
  return questions.map((question, place) => {
    const result = latestSubmission?.attempts.findLast(
      ({ paperQuestionId }) => paperQuestionId === question.id,
    );
    return (
      <View key={question.id} ref={(own) => places.setView(question.id, own)} style={styles.question}>
        <QuestionRenderer
          question={question}
          questionNumber={describeNumber(question.id, place)}
          value={answers[question.id]}
          // A right answer takes its question out of the wrong-question book, and still has to be seen.
          isAsked={askedQuestions.includes(question) || result !== undefined}
          disabled={disabled}
          indentFirstLine={indentFirstLine}
          result={result}
          correctionContext={correctionContext}
          onChange={(answer) => onAnswer(question.id, answer)}
        />
      </View>
    );
  });
}

const styles = StyleSheet.create({ question: { gap: spacing.card } });
