/*
 * Puts one question on screen and carries it from open to answered. `useChoiceAnswer` holds the
 * state: a press on an option calls its `submit`, and the cards take their feedback, selection and
 * lock from `pageState` and the option keys it returns. `useChoiceSpeech` supplies the sound
 * control for the question card. Only once the answer is SUBMITTED does the bottom bar appear,
 * which leads on through `onNext`.
 */
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';

import type { PageAudioPrefetchManager } from '@/audio/PageAudioPrefetchManager';
import { spacing } from '@/ui/designTokens';
import { OptionCard } from '@/ui/OptionCard';
import { vocabChoiceOptionDisplayTexts } from '../../studyItems';
import type { VocabChoiceQuestion } from '../../vocabRecords';
import type { LessonAddress } from '../lessonAddress';
import { getFavoriteTarget } from '../lessonItems';
import { StudyBottomBar } from '../StudyBottomBar';
import { studyColumn } from '../studyColumn';
import { StudyHeader } from '../StudyHeader';
import { VocabFavoriteButton } from '../VocabFavoriteButton';
import { getChoiceOptionFeedback } from './choiceRules';
import { useChoiceAnswer } from './useChoiceAnswer';
import { useChoiceSpeech } from './useChoiceSpeech';
import { WordQuestionCard } from './WordQuestionCard';

type ChoiceQuestionProps = {
  address: LessonAddress;
  question: VocabChoiceQuestion;
  /** All of the lesson, in both directions. */
  questions: VocabChoiceQuestion[];
  bookTitle: string;
  /**
   * The place shown in the header, not the index the round counts with.
   */
  current: number;
  total: number;
  visitKey: string;
  audio: PageAudioPrefetchManager;
  onOpenDetail: () => void;
  /**
   * Goes to `useChoiceAnswer`, while `onNext` waits for the learner's own press. The round relies
   * on the two being separate moments.
   */
  onAnswered: (questionId: string) => void;
  onNext: () => void;
};

/**
 * A window 779 high is compact, one of 780 is not.
 */
const COMPACT_BELOW_HEIGHT = 780;

/** One question with its options; once it is answered, the way to the next. Give each question its own `key`. */
export function ChoiceQuestion({
  address,
  question,
  questions,
  bookTitle,
  current,
  total,
  visitKey,
  audio,
  onOpenDetail,
  onAnswered,
  onNext,
}: ChoiceQuestionProps) {
  // Read through a hook, so a rotation or a resized window changes the layout while the question
  // is open.
  const isCompact = useWindowDimensions().height < COMPACT_BELOW_HEIGHT;
  const answer = useChoiceAnswer(address, question, visitKey, onAnswered);
  const { pageState, selectedOptionKey, correctOptionKey } = answer;
  // Shows the bottom bar and goes into the option texts. The options lock earlier, already in
  // SUBMITTING, so a second press can't send another answer meanwhile.
  const isSubmitted = pageState === 'SUBMITTED';
  // The last argument is true as soon as `pageState` has left INIT, thus already while the answer
  // is being sent.
  const speech = useChoiceSpeech(audio, question, pageState !== 'INIT');

  return (
    <>
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.content}>
        <StudyHeader bookTitle={bookTitle} current={current} total={total} />
        <WordQuestionCard
          question={question}
          isCompact={isCompact}
          speech={speech}
          onOpenDetail={onOpenDetail}
          favoriteButton={
            <VocabFavoriteButton
              {...getFavoriteTarget(address, question)}
              wordStableKey={question.wordStableKey || question.word.wordStableKey}
              size={44}
              iconSize={20}
              tone="control"
            />
          }
        />
        <View style={styles.options}>
          {question.options.map((option) => (
            <OptionCard
              key={option.key}
              optionKey={option.key}
              {...vocabChoiceOptionDisplayTexts(question, option, questions, isSubmitted)}
              feedback={getChoiceOptionFeedback(option.key, pageState, correctOptionKey)}
              isSelected={option.key === selectedOptionKey}
              disabled={isSubmitted || pageState === 'SUBMITTING'}
              isCut
              isCompact={isCompact}
              onPress={() => answer.submit(option.key)}
            />
          ))}
        </View>
      </ScrollView>
      {isSubmitted && <StudyBottomBar onNext={onNext} />}
    </>
  );
}

const styles = StyleSheet.create({
  content: { ...studyColumn, gap: spacing.page },
  options: { gap: spacing.card },
});
