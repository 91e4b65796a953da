import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import PartyPopper from 'lucide-react-native/icons/party-popper';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { PageAudioResourceGate } from '@/audio/PageAudioResourceGate';
import { AppButton } from '@/ui/AppButton';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { PageStatus } from '@/ui/status/PageStatus';
import { useGoBack } from '@/ui/useGoBack';
import type { VocabStudyItem } from '../../vocabRecords';
import { LessonFrame } from '../LessonFrame';
import { findPlacedIndex, placeAt } from '../lessonPlace';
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
} from './flashcardPlace';
import { FlashcardMarkStatus } from './FlashcardMarkStatus';
import { flashcardProgress } from './flashcardPreferences';
import type { FlashcardMoves } from './FlashcardStage';
import { LessonFlashcard } from './LessonFlashcard';
import { useFlashcardSound } from './useFlashcardSound';
import { useViewedMark } from './useViewedMark';

/** From here on everything has its full size without scrolling. */
const ROOMY_HEIGHT = 660;

type FlashcardDeckProps = { lesson: Lesson; savedItemId: string | undefined };

export function FlashcardDeck({ lesson, savedItemId }: FlashcardDeckProps) {
  const { address, learning, words } = lesson;
  const [place, setPlace] = useState(() => placeAt(words, findInitialFlashcardIndex(words, savedItemId)));
  const cardIndex = findPlacedIndex(words, place);
  const setCardIndex = (index: number) => setPlace(placeAt(words, index));
  const state = getFlashcardStudyState(words, cardIndex);
  const word = state.kind === 'active' ? state.word : undefined;
  useKeptPlace(lesson, state.kind, word);

  const sound = useFlashcardSound(words, state);
  // Until its sounds are there, the card is shut: nobody has seen the word.
  useViewedMark(lesson, sound.isComplete ? word : undefined);
  // Others that the server won't take can be left through the word list, and lock no further card.
  const isLocked = word !== undefined && learning.isWordUnsaved(word);
  const offer = useNextLessonOffer({
    isFinished: state.kind === 'completed',
    nextRoute: lesson.nextRoute,
    isUnsaved: learning.isUnsaved,
  });

  const { height } = useWindowDimensions();
  const { top, bottom } = useSafeAreaInsets();
  const isCompact = height - top - bottom < ROOMY_HEIGHT;
  const hasMessage = Boolean(learning.failure || learning.serverSilence);

  const card = useRef<FlashcardMoves>(null);
  const swipe = (direction: FlashcardSwipeDirection) =>
    setCardIndex(findFlashcardSwipeTargetIndex(words, cardIndex, direction));

  /** Without its sounds there is no card yet that could move. */
  function leaveCard(direction: FlashcardSwipeDirection) {
    if (card.current) card.current.leave(direction);
    else if (!isLocked) swipe(direction);
  }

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
          <ScrollView
            contentContainerStyle={[styles.content, { paddingBottom: bottom + spacing.group }]}
            showsVerticalScrollIndicator={false}
          >
            {/* On a small phone it gives its place to a message: all buttons stay in sight. */}
            {!(isCompact && hasMessage) && (
              <View style={[styles.column, isCompact && styles.compactColumn]}>
                <StudyProgressCard
                  isCompact={isCompact}
                  current={state.kind === 'active' ? state.currentPosition : words.length}
                  total={words.length}
                />
              </View>
            )}
            {state.kind === 'empty' && (
              <PageStatus tone="dark" title="暂无单词" body="这个词书还没有发布可学习单词。" />
            )}
            {state.kind === 'completed' && (
              <>
                <CompletedDeck
                  onShowPrevious={() => setCardIndex(findPreviousFlashcardIndex(cardIndex))}
                  onOpenList={openWordList}
                />
                <FlashcardMarkStatus {...learning} isCompact={isCompact} />
              </>
            )}
            {state.kind === 'active' && (
              <View style={styles.gateRoom}>
                <View style={styles.stageRoom}>
                  <PageAudioResourceGate items={sound.cardItems} manager={sound.manager} mode="all">
                    <LessonFlashcard
                      ref={card}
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
                  </PageAudioResourceGate>
                </View>
                <FlashcardMarkStatus {...learning} isCompact={isCompact} />
                <View style={styles.hints}>
                  <Hint text="左滑上一张" disabled={cardIndex === 0} onPress={() => leaveCard('left')} />
                  <Hint text="点击翻转" onPress={() => card.current?.flip()} />
                  <Hint text="右滑下一张" onPress={() => leaveCard('right')} />
                </View>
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

type HintProps = { text: string; disabled?: boolean; onPress: () => void };

/** Says how to move the card, and moves it for who can't. */
function Hint({ text, disabled, onPress }: HintProps) {
  return (
    <Pressable
      role="button"
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.hint, pressed && styles.pressedHint]}
    >
      <Text maxFontSizeMultiplier={1.3} style={styles.hintText}>
        {text}
      </Text>
    </Pressable>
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

const HINT_GAP = spacing.major;

const styles = StyleSheet.create({
  content: { flexGrow: 1 },
  column: studyColumn,
  compactColumn: { paddingVertical: spacing.inline },
  gateRoom: { flexGrow: 1, justifyContent: 'center' },
  // Over what stands below: a card that leaves crosses it.
  stageRoom: { flexGrow: 1, justifyContent: 'center', zIndex: 1 },
  hints: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    alignSelf: 'center',
    maxWidth: '100%',
    paddingHorizontal: spacing.section - HINT_GAP / 2,
    backgroundColor: 'rgba(255,255,255,0.1)',
    borderRadius: radii.full,
  },
  hint: { justifyContent: 'center', minHeight: 44, paddingHorizontal: HINT_GAP / 2 },
  pressedHint: { opacity: 0.6 },
  hintText: { ...typography.label, color: colors.whiteSoft },
  ways: { gap: spacing.card, width: 260 },
});
