import { useRef } from 'react';
import { ScrollView, StyleSheet, type TextInput, useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import type { PageAudioPrefetchManager } from '@/audio/PageAudioPrefetchManager';
import { focusTextInput } from '@/platform/focusTextInput';
import { spacing } from '@/ui/designTokens';
import { KeyboardRoom } from '@/ui/layers/KeyboardRoom';
import type { VocabStudyItem } from '../../vocabRecords';
import { getLearnedPercent } from '../../wordbooks';
import { InlineNotice } from '../InlineNotice';
import { getFavoriteTarget } from '../lessonItems';
import { StudyBottomBar } from '../StudyBottomBar';
import { studyColumn } from '../studyColumn';
import { StudyHeader } from '../StudyHeader';
import type { Lesson } from '../useLesson';
import { VocabFavoriteButton } from '../VocabFavoriteButton';
import { DictationOptionsPanel } from './DictationOptionsPanel';
import type { DictationAnswerMode } from './dictationRules';
import { ListeningPanel } from './ListeningPanel';
import { SpellingPanel } from './SpellingPanel';
import { useDictationAnswer } from './useDictationAnswer';
import { useWordSpeech } from './useWordSpeech';
import { useWrongWord } from './useWrongWord';

type DictationWordProps = {
  lesson: Lesson;
  visitKey: string;
  mode: DictationAnswerMode;
  word: VocabStudyItem;
  current: number;
  total: number;
  audio: PageAudioPrefetchManager;
  /** Whether the first word is spoken unasked: not to a learner who has just come back. */
  mayBegin: () => boolean;
  onNext: () => void;
};

const COMPACT_BELOW_HEIGHT = 760;

/**
 * A word is heard and spelt. The view stays when the word changes, and with it the keyboard, which a phone would put
 * away with the field.
 */
export function DictationWord({
  lesson,
  visitKey,
  mode,
  word,
  current,
  total,
  audio,
  mayBegin,
  onNext,
}: DictationWordProps) {
  const { address, group, learning } = lesson;
  const itemId = word.collectionItemId;
  const answer = useDictationAnswer(word, mode);
  const { comparison } = answer;
  const speech = useWordSpeech(audio, word, mayBegin);
  const wrongWord = useWrongWord(lesson, word, visitKey);

  const isLocked = wrongWord.isPending || comparison !== undefined;
  const canGoOn = comparison !== undefined && !wrongWord.isPending;

  const field = useRef<TextInput>(null);
  const column = useRef<ScrollView>(null);
  const { height } = useWindowDimensions();
  const { bottom } = useSafeAreaInsets();

  const isTyping = useRef(false);
  /** Gives the focus back that a browser's buttons take from the field. */
  const typeOn = () => isTyping.current && field.current && focusTextInput(field.current);

  /** What the learner writes, or reads of it, stands at the end. */
  const showEnd = (animated: boolean) => {
    if (comparison || field.current?.isFocused()) column.current?.scrollToEnd({ animated });
  };

  function goOn() {
    if (!canGoOn) return;
    onNext();
    typeOn();
  }

  return (
    <KeyboardRoom bottomInset={bottom}>
      <ScrollView
        ref={column}
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        // The keyboard moves the column by itself.
        onLayout={() => showEnd(false)}
        onContentSizeChange={() => showEnd(true)}
        contentContainerStyle={[styles.column, height < COMPACT_BELOW_HEIGHT && styles.compactColumn]}
      >
        <StudyHeader
          bookTitle={group?.book.title || '当前词书'}
          current={current}
          total={total}
          percent={group && getLearnedPercent(group.progress)}
        />
        <ListeningPanel
          speechStatus={speech.status}
          onPlay={() => {
            speech.toggle();
            typeOn();
          }}
          favoriteButton={
            <VocabFavoriteButton
              key={itemId}
              {...getFavoriteTarget(address, word)}
              wordStableKey={word.wordStableKey}
              saved={word.favorited}
              isBeingSaved={wrongWord.isBeingKept}
              onSavedChange={(isSaved) => {
                wrongWord.forget();
                lesson.setFavorited(itemId, isSaved);
              }}
              disabled={wrongWord.isPending}
              size={44}
              iconSize={22}
              tone="control"
            />
          }
        />
        {mode === 'spelling' ? (
          <SpellingPanel
            word={word}
            value={answer.typed}
            rejectedIndex={answer.rejectedIndex}
            isComplete={comparison !== undefined}
            field={field}
            onFocus={() => void (isTyping.current = true)}
            onChangeText={(text) => {
              if (!isLocked) answer.type(text);
            }}
            onSubmit={goOn}
          />
        ) : (
          <DictationOptionsPanel
            key={itemId}
            word={word}
            pickedTiles={answer.pickedTiles}
            comparison={comparison}
            isKept={wrongWord.isKept}
            disabled={isLocked}
            onPick={(tile) => {
              const isWrong = answer.pick(tile);
              if (isWrong) wrongWord.keep();
            }}
            onDeleteLast={answer.deleteLast}
          />
        )}
        {speech.failure !== '' && <InlineNotice message={speech.failure} />}
        {wrongWord.failure && (
          <InlineNotice message={wrongWord.failure.message} onRetry={wrongWord.failure.retry} />
        )}
        {learning.failure && (
          <InlineNotice message={learning.failure.message} onRetry={learning.failure.retry} />
        )}
      </ScrollView>
      <StudyBottomBar
        onNext={goOn}
        isNextDisabled={!canGoOn}
        onReset={() => {
          speech.reset();
          wrongWord.forget();
          answer.reset();
          typeOn();
        }}
      />
    </KeyboardRoom>
  );
}

const styles = StyleSheet.create({
  column: { ...studyColumn, gap: spacing.page, paddingTop: 14 },
  compactColumn: { gap: 14, paddingTop: 10 },
});
