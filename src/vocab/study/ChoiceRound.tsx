/*
 * Runs a round of multiple-choice vocabulary questions through to a completion page. The question
 * set is frozen at mount, and two pieces of state move the round on: the ids answered so far and
 * the current place. Each render turns them into a state, 'active' or 'completed', which decides
 * what is drawn, which buttons have an action and whether the round counts as finished for the
 * next-lesson offer. ChoiceQuestion reports back through onNext, while the word list can move the
 * place directly.
 */
import Info from 'lucide-react-native/icons/info';
import List from 'lucide-react-native/icons/list';
import PartyPopper from 'lucide-react-native/icons/party-popper';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { useState } from 'react';

import { ContentCorrectionDialog, useContentCorrection, useDictionaryDetailSheet } from '@/dictionary';
import { AppButton } from '@/ui/AppButton';
import { Icon } from '@/ui/Icon';
import { PageStatus } from '@/ui/PageStatus';
import { TopBar, type TopBarAction } from '@/ui/TopBar';
import { useGoBack } from '@/ui/useGoBack';
import { vocabChoiceWordDisplayText } from '../studyItems';
import { getNextVocabStudyRoute } from '../studyRoutes';
import type { VocabChoiceQuestion, VocabChoiceQuestionSet } from '../vocabRecords';
import { ChoiceQuestion } from './ChoiceQuestion';
import {
  buildServerScopedChoiceStudy,
  type ChoiceStudyMode,
  countAnsweredAsLearned,
  findInitialChoiceQuestionIndex,
  getChoiceStudyState,
  getNextChoiceQuestionIndex,
} from './choiceRules';
import type { LessonAddress } from './lessonAddress';
import { buildDetailRequest, getCorrectionTarget } from './lessonItems';
import { useChoiceAudio } from './useChoiceSpeech';
import { useNextLessonOffer } from './useNextLessonOffer';
import { VocabLessonWordListSheet } from './VocabLessonWordListSheet';
import { VocabNextLessonPrompt } from './VocabNextLessonPrompt';

type ChoiceRoundProps = {
  address: LessonAddress;
  mode: ChoiceStudyMode;
  questionSet: VocabChoiceQuestionSet;
  visitKey: string;
  modeAction: TopBarAction;
};

/** All questions of one direction, one after another. Another lesson or direction is another round: a `key`. */
export function ChoiceRound({ address, mode, questionSet, visitKey, modeAction }: ChoiceRoundProps) {
  // The cache may fetch the set anew, with other words learned by then. The round goes on as it began.
  const [set] = useState(questionSet);
  // Answers are kept apart from the frozen set and laid over it below. They last as long as this
  // mounted round.
  const [answeredIds, setAnsweredIds] = useState<string[]>([]);
  const asked = buildServerScopedChoiceStudy(set, mode).questions;
  // asked ignores the answers given in this round and feeds the audio and the word list. questions
  // counts those answers as learned and decides the state and what comes next.
  const questions = countAnsweredAsLearned(asked, answeredIds);
  // The initializer runs once, at mount, so later answers don't reset the place. isPicked records
  // that the learner chose the place in the word list; goNext clears it.
  const [place, setPlace] = useState(() => ({
    index: findInitialChoiceQuestionIndex(asked),
    isPicked: false,
  }));
  // Worked out on each render and not stored, so it can't drift from the answers and the place.
  const state = getChoiceStudyState(questions, place.index, place.isPicked);
  // Undefined once the round is completed, which leaves the detail and correction buttons without
  // an action.
  const question = state.kind === 'active' ? state.question : undefined;

  // A hook can't be skipped when the round is over, so it gets index 0 then.
  const audio = useChoiceAudio(asked, state.kind === 'active' ? state.currentIndex : 0);
  const goBack = useGoBack();
  const correction = useContentCorrection();
  const { openDictionaryDetail } = useDictionaryDetailSheet();
  const [isListOpen, setIsListOpen] = useState(false);
  // The route is worked out on each render, even while questions are open; isFinished tells the
  // hook when the round is over.
  const offer = useNextLessonOffer({
    isFinished: state.kind === 'completed',
    nextRoute: getNextVocabStudyRoute('choice', address.collectionId, {
      ...address.source,
      totalItems: set.book.totalWords,
      currentItemCount: countLessonItems(address, set),
      nextSourceCursor: set.nextSourceCursor,
    }),
  });

  // The question's detailQuery comes after the spread and so replaces any that its word carries.
  const openDetail = ({ detailQuery, word }: VocabChoiceQuestion) =>
    openDictionaryDetail({ ...buildDetailRequest(address, { ...word, detailQuery }), sheetSnapPoint: 88 });

  function openCorrection(item: VocabChoiceQuestion) {
    // With || instead of ??, an empty collectionId also falls back to the lesson's.
    const target = getCorrectionTarget(address, {
      ...item,
      collectionId: item.collectionId || address.collectionId,
    });
    const preview = vocabChoiceWordDisplayText(item);
    // Without a target the press does nothing.
    if (target) correction.open({ target, entryMode: 'vocabChoice', contentMode: mode, preview });
  }

  function goNext({ questionId }: VocabChoiceQuestion) {
    setAnsweredIds([...answeredIds, questionId]);
    // questions still belongs to this render, so it doesn't yet count the question just answered
    // as learned.
    setPlace({ index: getNextChoiceQuestionIndex(questions, place.index), isPicked: false });
  }

  // The key gives each question a fresh ChoiceQuestion, so no state carries over from the one
  // before. Its questions prop is the whole set, not just those asked in this mode. The word list
  // can still be opened after completion; it then gets -1, which is no row's index, and picking a
  // row sets the place again.
  return (
    <>
      <TopBar
        title="选项背词"
        actions={[
          {
            key: 'detail',
            label: '查看详情',
            icon: <Icon glyph={Info} size={20} />,
            onPress: question && (() => openDetail(question)),
          },
          modeAction,
          {
            key: 'lesson-word-list',
            label: '查看本课单词',
            icon: <Icon glyph={List} size={20} />,
            onPress: () => setIsListOpen(true),
          },
          {
            key: 'content-correction',
            label: '纠错',
            icon: <Icon glyph={TriangleAlert} size={20} />,
            onPress: question && (() => openCorrection(question)),
          },
        ]}
      />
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
          onOpenDetail={() => openDetail(state.question)}
          onNext={() => goNext(state.question)}
        />
      )}
      {state.kind === 'completed' && (
        <PageStatus
          tone="plain"
          icon={PartyPopper}
          title="本轮完成"
          body={`已完成 ${state.total} 道选项题。`}
          action={<AppButton label="返回词书" onPress={goBack} />}
        />
      )}
      <VocabLessonWordListSheet
        visible={isListOpen}
        words={asked.map(describeListedWord)}
        currentIndex={state.kind === 'active' ? state.currentIndex : -1}
        lessonLabel={address.label ?? '整本词书'}
        showStress
        onClose={() => setIsListOpen(false)}
        onSelectWord={(index) => setPlace({ index, isPicked: true })}
      />
      <ContentCorrectionDialog {...correction.dialogProps} />
      <VocabNextLessonPrompt {...offer} />
    </>
  );
}

/** The beginner village has no questions for some words, and counts its lessons by their size. */
function countLessonItems({ source }: LessonAddress, { questions }: VocabChoiceQuestionSet): number {
  if (source.sourceType === 'beginnerVillage') return 0;
  // Several questions may share a word, so distinct items are counted: questions on items a, a and
  // b give 2.
  return new Set(questions.map(({ collectionItemId }) => collectionItemId)).size;
}

/** Where the meaning is asked for, the list doesn't give it away. */
function describeListedWord({ questionType, promptText, word }: VocabChoiceQuestion) {
  // The list gets stress, which the question's word calls stressText. For types other than 'word',
  // definitionPreview is explicitly undefined and overrides whatever the spread brought.
  return {
    ...word,
    stress: word.stressText,
    definitionPreview: questionType === 'word' ? promptText : undefined,
  };
}
