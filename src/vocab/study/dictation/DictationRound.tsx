import KeyboardIcon from 'lucide-react-native/icons/keyboard';
import PartyPopper from 'lucide-react-native/icons/party-popper';
import Pointer from 'lucide-react-native/icons/pointer';
import { useState } from 'react';
import { View, StyleSheet } from 'react-native';

import { useHasStayed } from '@/audio/useHasStayed';
import { PageAudioResourceGate } from '@/audio/PageAudioResourceGate';
import { AppButton } from '@/ui/AppButton';
import { spacing } from '@/ui/designTokens';
import { PageStatus } from '@/ui/status/PageStatus';
import { useGoBack } from '@/ui/useGoBack';
import { InlineNotice } from '../InlineNotice';
import { LessonFrame } from '../LessonFrame';
import { findPlacedIndex, placeAt } from '../lessonPlace';
import type { Lesson } from '../useLesson';
import { useLessonAudio } from '../useLessonAudio';
import { useNextLessonOffer } from '../useNextLessonOffer';
import {
  DICTATION_ANSWER_MODES,
  type DictationAnswerMode,
  findInitialDictationIndex,
  findNextDictationIndex,
  getDictationStudyState,
  prepareDictationSessionWords,
} from './dictationRules';
import { DictationWord } from './DictationWord';

type DictationRoundProps = {
  lesson: Lesson;
  visitKey: string;
  mode: DictationAnswerMode;
  onModeChange: (mode: DictationAnswerMode) => void;
};

/** A lesson's words, one after another. */
export function DictationRound({ lesson, visitKey, mode, onModeChange }: DictationRoundProps) {
  const { address, learning } = lesson;
  const words = prepareDictationSessionWords(lesson.words);
  const [place, setPlace] = useState(() => placeAt(words, findInitialDictationIndex(words)));
  const [isPicked, setIsPicked] = useState(false);
  const state = getDictationStudyState(words, findPlacedIndex(words, place), isPicked);
  const active = state.kind === 'active' ? state : undefined;

  function goTo(index: number, isChosen: boolean) {
    setPlace(placeAt(words, index));
    setIsPicked(isChosen);
  }

  const hasStayed = useHasStayed(undefined);
  const goBack = useGoBack();
  const audio = useLessonAudio(words, active?.currentIndex ?? findInitialDictationIndex(words), 'words');
  const offer = useNextLessonOffer({
    isFinished: state.kind === 'completed',
    nextRoute: lesson.nextRoute,
    isUnsaved: learning.isUnsaved,
  });
  const otherMode = DICTATION_ANSWER_MODES.find(({ value }) => value !== mode)!;

  return (
    <LessonFrame
      title="听写模式"
      variant="dark"
      ownAction={{
        label: `切换到${otherMode.label}`,
        icon: mode === 'spelling' ? Pointer : KeyboardIcon,
        onPress: () => onModeChange(otherMode.value),
      }}
      address={address}
      words={words}
      current={active && { index: active.currentIndex, item: active.word }}
      onSelectWord={(index) => goTo(index, true)}
      entryMode="vocabDictation"
      contentMode={mode}
      nextLessonOffer={offer}
      serverSilence={learning.serverSilence}
    >
      {() => (
        <PageAudioResourceGate {...audio}>
          {active && (
            <DictationWord
              lesson={lesson}
              visitKey={visitKey}
              mode={mode}
              word={active.word}
              current={active.currentPosition}
              total={active.total}
              audio={audio.manager}
              mayBegin={() => isPicked || hasStayed()}
              onNext={() => {
                goTo(findNextDictationIndex(words, active.currentIndex), false);
                learning.mark(active.word, `dictation-learned:${active.word.collectionItemId}`);
              }}
            />
          )}
          {state.kind === 'empty' && <PageStatus title="暂无单词" body="这个词书还没有可用于听写的单词。" />}
          {state.kind === 'completed' && (
            <>
              {learning.failure && (
                <View style={styles.notice}>
                  <InlineNotice message={learning.failure.message} onRetry={learning.failure.retry} />
                </View>
              )}
              <PageStatus
                icon={PartyPopper}
                title="本轮听写完成"
                body={`已完成 ${state.total} 个单词。`}
                action={<AppButton label="返回词书" onPress={goBack} />}
              />
            </>
          )}
        </PageAudioResourceGate>
      )}
    </LessonFrame>
  );
}

const styles = StyleSheet.create({
  notice: { padding: spacing.page },
});
