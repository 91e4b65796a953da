import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import PartyPopper from 'lucide-react-native/icons/party-popper';
import { useEffect, useEffectEvent, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { PageAudioResourceGate } from '@/audio/PageAudioResourceGate';
import { AppButton } from '@/ui/AppButton';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { PageStatus } from '@/ui/PageStatus';
import { useGoBack } from '@/ui/useGoBack';
import type { VocabStudyItem } from '../../vocabRecords';
import { LessonFrame } from '../LessonFrame';
import { studyColumn } from '../studyColumn';
import { StudyProgressCard } from '../StudyProgressCard';
import type { Lesson } from '../useLesson';
import { useNextLessonOffer } from '../useNextLessonOffer';
import { FlashcardSoundsContext } from './FlashcardAudioButton';
import {
  findFlashcardSwipeTargetIndex,
  findInitialFlashcardIndex,
  findPreviousFlashcardIndex,
  type FlashcardSwipeDirection,
  getFlashcardStudyState,
} from './flashcardDeck';
import { FlashcardMarkStatus } from './FlashcardMarkStatus';
import { flashcardProgress } from './flashcardPreferences';
import { LessonFlashcard } from './LessonFlashcard';
import { useFlashcardSound } from './useFlashcardSound';
import { useViewedMark } from './useViewedMark';

type FlashcardDeckProps = { lesson: Lesson; savedItemId: string | undefined };

export function FlashcardDeck({ lesson, savedItemId }: FlashcardDeckProps) {
  const { address, learning, words } = lesson;
  const [cardIndex, setCardIndex] = useState(() => findInitialFlashcardIndex(words, savedItemId));
  const state = getFlashcardStudyState(words, cardIndex);
  const word = state.kind === 'active' ? state.word : undefined;
  useViewedMark(lesson, word);
  useKeptPlace(lesson, state.kind, word);

  const sound = useFlashcardSound(words, state);
  const isLocked = learning.isUnsaved;
  const offer = useNextLessonOffer({
    isFinished: state.kind === 'completed',
    nextRoute: lesson.nextRoute,
    isUnsaved: isLocked,
  });

  const swipe = (direction: FlashcardSwipeDirection) =>
    setCardIndex(findFlashcardSwipeTargetIndex(words, cardIndex, direction));

  return (
    <FlashcardSoundsContext value={sound.buttons}>
      <LessonFrame
        title="闪卡背词"
        variant="dark"
        address={address}
        words={words}
        current={state.kind === 'active' ? { index: state.currentIndex, item: state.word } : undefined}
        onSelectWord={setCardIndex}
        entryMode="vocabFlashcard"
        contentMode="flashcard"
        onOpenDetail={sound.pause}
        nextLessonOffer={offer}
        serverSilence={learning.serverSilence}
      >
        {({ openDetail, openWordList }) => (
          <ScrollView contentContainerStyle={styles.content} showsVerticalScrollIndicator={false}>
            <View style={styles.column}>
              <StudyProgressCard
                current={state.kind === 'active' ? state.currentPosition : words.length}
                total={words.length}
              />
            </View>
            {state.kind === 'empty' && (
              <PageStatus tone="dark" title="暂无单词" body="这个词书还没有发布可学习单词。" />
            )}
            {state.kind === 'completed' && (
              <CompletedDeck
                onShowPrevious={() => !isLocked && setCardIndex(findPreviousFlashcardIndex(cardIndex))}
                onOpenList={openWordList}
              />
            )}
            {state.kind === 'active' && (
              <View style={styles.gateRoom}>
                <PageAudioResourceGate items={sound.cardItems} manager={sound.manager} mode="all">
                  <View style={styles.stageRoom}>
                    <LessonFlashcard
                      key={`${cardIndex}:${state.word.collectionItemId}`}
                      address={address}
                      word={state.word}
                      previousWord={words[cardIndex - 1]}
                      nextWord={words[cardIndex + 1]}
                      current={state.currentPosition}
                      total={state.total}
                      isLocked={isLocked}
                      onFavoriteChange={lesson.setFavorited}
                      onOpenDetail={openDetail}
                      onFlip={sound.turn}
                      onSwipe={swipe}
                    />
                  </View>
                  <FlashcardMarkStatus {...learning} />
                  <View style={styles.hints}>
                    <Hint text="左滑上一张" />
                    <Hint text="点击翻转" />
                    <Hint text="右滑下一张" />
                  </View>
                </PageAudioResourceGate>
              </View>
            )}
          </ScrollView>
        )}
      </LessonFrame>
    </FlashcardSoundsContext>
  );
}

/** The next visit begins where this one ended, unless that was the end of the lesson. */
function useKeptPlace({ address, asker }: Lesson, stateKind: string, word: VocabStudyItem | undefined): void {
  const place = { userId: asker.userId, ...address };
  const save = useEffectEvent((itemId: string) => flashcardProgress.save(place, itemId).catch(() => {}));
  const clear = useEffectEvent(() => flashcardProgress.clear(place).catch(() => {}));
  const itemId = word?.collectionItemId;
  useEffect(() => {
    if (itemId) void save(itemId);
    else if (stateKind === 'completed') void clear();
  }, [itemId, stateKind]);
}

function Hint({ text }: { text: string }) {
  return (
    <Text maxFontSizeMultiplier={1.3} style={styles.hint}>
      {text}
    </Text>
  );
}

function CompletedDeck({
  onShowPrevious,
  onOpenList,
}: {
  onShowPrevious: () => void;
  onOpenList: () => void;
}) {
  const goBack = useGoBack();
  return (
    <PageStatus
      tone="dark"
      icon={PartyPopper}
      title="本轮完成"
      body="本轮闪卡已经浏览完，可以返回上一张继续复习，或查看本课单词。"
      action={
        <View style={styles.ways}>
          <AppButton
            fullWidth
            tone="light"
            label="复习上一张"
            leftIcon={<Icon glyph={ChevronLeft} size={18} color={colors.greenHouse} />}
            onPress={onShowPrevious}
          />
          <AppButton fullWidth tone="light" label="查看本课单词" onPress={onOpenList} />
          <AppButton fullWidth label="返回词书" onPress={goBack} />
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({
  content: { flexGrow: 1, paddingBottom: spacing.major },
  column: studyColumn,
  gateRoom: { flexGrow: 1, justifyContent: 'center' },
  // Over what stands below: a card that leaves crosses it.
  stageRoom: { flexGrow: 1, justifyContent: 'center', zIndex: 1 },
  hints: {
    flexDirection: 'row',
    alignSelf: 'center',
    gap: spacing.major,
    paddingHorizontal: spacing.section,
    paddingVertical: spacing.group,
    backgroundColor: 'rgba(255,255,255,0.1)',
    borderRadius: radii.full,
  },
  hint: { ...typography.label, color: colors.whiteSoft },
  ways: { gap: spacing.card, width: 260 },
});
