import { type ReactNode, useState } from 'react';

import type { ContentCorrectionEntryMode } from '@/contracts';
import { ContentCorrectionDialog, useContentCorrection, useDictionaryDetailSheet } from '@/dictionary';
import { ServerSilenceNotice } from '@/ui/status/ServerSilenceNotice';
import { vocabStudyDisplayWord } from '../studyItems';
import type { VocabStudyItem } from '../vocabRecords';
import type { LessonAddress } from './lessonAddress';
import { buildDetailRequest, getCorrectionTarget } from './lessonItems';
import { StudyTopBar, type StudyTopBarProps } from './StudyTopBar';
import type { Lesson } from './useLesson';
import type { useNextLessonOffer } from './useNextLessonOffer';
import { type ListedWord, VocabLessonWordListSheet } from './VocabLessonWordListSheet';
import { VocabNextLessonPrompt } from './VocabNextLessonPrompt';

type StudiedItem = ListedWord &
  Pick<VocabStudyItem, 'collectionId' | 'detailQuery' | 'wordStableKey'> & { questionId?: string };

type LessonFrameProps = Pick<StudyTopBarProps, 'title' | 'variant' | 'ownAction'> & {
  address: LessonAddress;
  words: readonly ListedWord[];
  /** What is studied just now, if anything. */
  current: { index: number; item: StudiedItem } | undefined;
  /** What the word list is called where the route leads to a whole source. */
  sourceLabel?: string;
  onSelectWord: (index: number) => void;
  /** How reports of errors name this way of study. */
  entryMode: ContentCorrectionEntryMode;
  contentMode: string;
  /** The learner looks something up, or is about to report an error. */
  onOpenDetail?: () => void;
  onOpenCorrection?: () => void;
  nextLessonOffer: ReturnType<typeof useNextLessonOffer>;
  /** Why a learned mark is still on its way. */
  serverSilence?: Lesson['learning']['serverSilence'];
  children: (ways: { openDetail: () => void; openWordList: () => void }) => ReactNode;
};

/** What all lessons have that are studied word by word: the bar above them, and what its buttons open. */
export function LessonFrame({
  title,
  variant,
  ownAction,
  address,
  words,
  current,
  sourceLabel = '整本词书',
  onSelectWord,
  entryMode,
  contentMode,
  onOpenDetail,
  onOpenCorrection,
  nextLessonOffer,
  serverSilence,
  children,
}: LessonFrameProps) {
  const { openDictionaryDetail } = useDictionaryDetailSheet();
  const correction = useContentCorrection();
  const [isListOpen, setIsListOpen] = useState(false);
  const item = current?.item;
  const correctionTarget = item && getCorrectionTarget(address, item);

  const openWordList = () => setIsListOpen(true);

  function openDetail() {
    if (!item) return;
    openDictionaryDetail({
      ...buildDetailRequest(address, item),
      contentBottomPadding: 18,
      sheetSnapPoint: 88,
      onOpenDetail,
    });
  }

  function openCorrection() {
    if (!item || !correctionTarget) return;
    onOpenCorrection?.();
    const preview = vocabStudyDisplayWord(item);
    correction.open({ target: correctionTarget, entryMode, contentMode, preview });
  }

  return (
    <>
      <StudyTopBar
        title={title}
        variant={variant}
        ownAction={ownAction}
        onOpenDetail={item && openDetail}
        onOpenWordList={words.length > 0 ? openWordList : undefined}
        onCorrect={item && openCorrection}
      />
      <ServerSilenceNotice silence={serverSilence} />
      {children({ openDetail, openWordList })}
      <VocabLessonWordListSheet
        visible={isListOpen}
        words={words}
        currentIndex={current?.index ?? -1}
        lessonLabel={address.label ?? sourceLabel}
        showStress
        onClose={() => setIsListOpen(false)}
        onSelectWord={onSelectWord}
      />
      <ContentCorrectionDialog {...correction.dialogProps} />
      <VocabNextLessonPrompt {...nextLessonOffer} />
    </>
  );
}
