/*
 * Leads through the questions of one direction, then shows the finished page and offers the next
 * lesson. The set is narrowed to `asked`, questions already left are counted as learned, and
 * `getChoiceStudyState` turns that list and `place` into an active question or a completed round.
 * Answering and moving on are two steps: `onAnswered` reports the id to the parent, while `goNext`
 * adds it to `leftIds` and moves `place`. `LessonFrame` gets its words in the same order, so a
 * pick from them can set `place` too.
 */
import PartyPopper from 'lucide-react-native/icons/party-popper';
import { useState } from 'react';

import { AppButton } from '@/ui/AppButton';
import { PageStatus } from '@/ui/status/PageStatus';
import { useGoBack } from '@/ui/useGoBack';
import { getNextVocabStudyRoute } from '../../studyRoutes';
import type { VocabChoiceQuestion, VocabChoiceQuestionSet } from '../../vocabRecords';
import type { LessonAddress } from '../lessonAddress';
import { LessonFrame } from '../LessonFrame';
import type { StudyTopBarProps } from '../StudyTopBar';
import { useNextLessonOffer } from '../useNextLessonOffer';
import { ChoiceQuestion } from './ChoiceQuestion';
import {
  buildServerScopedChoiceStudy,
  type ChoiceStudyMode,
  countAnsweredAsLearned,
  findInitialChoiceQuestionIndex,
  getChoiceStudyState,
  getNextChoiceQuestionIndex,
} from './choiceRules';
import { useChoiceAudio } from './useChoiceSpeech';

type ChoiceRoundProps = {
  address: LessonAddress;
  mode: ChoiceStudyMode;
  set: VocabChoiceQuestionSet;
  /** Before this round began, and since. */
  answeredIds: string[];
  onAnswered: (questionId: string) => void;
  visitKey: string;
  modeAction: StudyTopBarProps['ownAction'];
};

/** All questions of one direction, one after another. Another lesson or direction is another round: a `key`. */
export function ChoiceRound({
  address,
  mode,
  set,
  answeredIds,
  onAnswered,
  visitKey,
  modeAction,
}: ChoiceRoundProps) {
  /** A question stays on screen with its answer until the learner goes on. */
  const [leftIds, setLeftIds] = useState(answeredIds);
  // The word list and the audio use this list, while the state is worked out from `questions`. An
  // index passes freely between the two, so `countAnsweredAsLearned` has to keep length and order.
  const asked = buildServerScopedChoiceStudy(set, mode).questions;
  const questions = countAnsweredAsLearned(asked, leftIds);
  // Worked out once, when the round mounts, from a list that already counts earlier answers. After
  // that only `goNext` and a pick from the word list move the place.
  const [place, setPlace] = useState(() => ({
    index: findInitialChoiceQuestionIndex(questions),
    isPicked: false,
  }));
  // `isPicked` tells it whether the learner chose this place from the list or was brought there by
  // the flow.
  const state = getChoiceStudyState(questions, place.index, place.isPicked);

  const audio = useChoiceAudio(asked, state.kind === 'active' ? state.currentIndex : 0);
  const goBack = useGoBack();
  const offer = useNextLessonOffer({
    isFinished: state.kind === 'completed',
    nextRoute: getNextVocabStudyRoute('choice', address.collectionId, {
      ...address.source,
      totalItems: set.book.totalWords,
      currentItemCount: countLessonItems(address, set),
      nextSourceCursor: set.nextSourceCursor,
    }),
  });

  // Say q1 has just been answered: the parent has its id, but `leftIds` lacks it, so q1 stays.
  // This adds it, and the next render counts q1 as learned. The next index is looked up in this
  // render's `questions`, from before that change.
  function goNext({ questionId }: VocabChoiceQuestion) {
    setLeftIds([...leftIds, questionId]);
    setPlace({ index: getNextChoiceQuestionIndex(questions, place.index), isPicked: false });
  }

  return (
    <LessonFrame
      title="选项背词"
      ownAction={modeAction}
      address={address}
      words={asked.map(describeListedWord)}
      current={
        state.kind === 'active'
          ? { index: state.currentIndex, item: describeStudiedItem(address, state.question) }
          : undefined
      }
      onSelectWord={(index) => setPlace({ index, isPicked: true })}
      entryMode="vocabChoice"
      contentMode={mode}
      nextLessonOffer={offer}
    >
      {({ openDetail }) => (
        <>
          {state.kind === 'active' && (
            <ChoiceQuestion
              key={state.question.questionId}
              address={address}
              question={state.question}
              questions={set.questions}
              bookTitle={set.book.title || address.label || '整本词书'}
              current={state.currentPosition}
              total={state.total}
              visitKey={visitKey}
              audio={audio}
              onOpenDetail={openDetail}
              onAnswered={onAnswered}
              onNext={() => goNext(state.question)}
            />
          )}
          {state.kind === 'completed' && (
            <PageStatus
              icon={PartyPopper}
              title="本轮完成"
              body={`已完成 ${state.total} 道选项题。`}
              action={<AppButton label="返回词书" onPress={goBack} />}
            />
          )}
        </>
      )}
    </LessonFrame>
  );
}

/** The beginner village has no questions for some words, and counts its lessons by their size. */
function countLessonItems({ source }: LessonAddress, { questions }: VocabChoiceQuestionSet): number {
  if (source.sourceType === 'beginnerVillage') return 0;
  // Counted by word, since a word can have more than one question: the ids a, a, b give 2.
  return new Set(questions.map(({ collectionItemId }) => collectionItemId)).size;
}

/** Where the meaning is asked for, the list doesn't give it away. */
function describeListedWord({ questionType, promptText, word }: VocabChoiceQuestion) {
  // The spread comes first, so `definitionPreview` is overwritten even with undefined, and a
  // preview carried by `word` doesn't slip through.
  return {
    ...word,
    stress: word.stressText,
    definitionPreview: questionType === 'word' ? promptText : undefined,
  };
}

/** What the dictionary and reports of errors are told of a question. */
function describeStudiedItem(address: LessonAddress, question: VocabChoiceQuestion) {
  const { questionId, detailQuery } = question;
  // The question's own collection goes first; an empty or absent one falls back to the lesson's.
  const collectionId = question.collectionId || address.collectionId;
  return { ...describeListedWord(question), collectionId, questionId, detailQuery };
}
