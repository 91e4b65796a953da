import type { Ref } from 'react';

import type { VocabStudyItem } from '../../vocabRecords';
import type { LessonAddress } from '../lessonAddress';
import { getFavoriteTarget } from '../lessonItems';
import { VocabFavoriteButton } from '../VocabFavoriteButton';
import { FlashcardAudioButton } from './FlashcardAudioButton';
import type { FlashcardSwipeDirection } from './flashcardPlace';
import { FlashcardBack, FlashcardFront, FlashcardPreview } from './FlashcardFaces';
import { type FlashcardMoves, type FlashcardSide, FlashcardStage } from './FlashcardStage';

type LessonFlashcardProps = {
  ref: Ref<FlashcardMoves>;
  address: LessonAddress;
  word: VocabStudyItem;
  previousWord: VocabStudyItem | undefined;
  nextWord: VocabStudyItem | undefined;
  current: number;
  total: number;
  isLocked: boolean;
  onFavoriteChange: (collectionItemId: string, isFavorite: boolean) => void;
  onOpenDetail: (word: VocabStudyItem) => void;
  onFlip: (side: FlashcardSide) => void;
  onSwipe: (direction: FlashcardSwipeDirection) => void;
};

/** A word's card on the stage, with the cards before and after it. Give each word its own `key`. */
export function LessonFlashcard({
  ref,
  address,
  word,
  previousWord,
  nextWord,
  current,
  total,
  isLocked,
  onFavoriteChange,
  onOpenDetail,
  onFlip,
  onSwipe,
}: LessonFlashcardProps) {
  return (
    <FlashcardStage
      ref={ref}
      isLocked={isLocked}
      previous={previousWord && <FlashcardPreview word={previousWord} />}
      next={nextWord && <FlashcardPreview word={nextWord} />}
      onFlip={onFlip}
      onSwipe={onSwipe}
      renderFront={(face) => (
        <FlashcardFront
          {...face}
          word={word}
          audioButton={<FlashcardAudioButton side="front" size={56} iconSize={25} />}
          favoriteButton={
            <VocabFavoriteButton
              {...getFavoriteTarget(address, word)}
              wordStableKey={word.wordStableKey}
              saved={word.favorited}
              onSavedChange={(isSaved) => onFavoriteChange(word.collectionItemId, isSaved)}
              disabled={face.isBusy}
              size={44}
              iconSize={20}
              tone="control"
            />
          }
        />
      )}
      renderBack={(face) => (
        <FlashcardBack
          {...face}
          word={word}
          current={current}
          total={total}
          audioButton={<FlashcardAudioButton side="back" size={44} iconSize={20} />}
          onOpenDetail={() => onOpenDetail(word)}
        />
      )}
    />
  );
}
