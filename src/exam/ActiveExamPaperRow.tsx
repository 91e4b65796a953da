import ChevronRight from 'lucide-react-native/icons/chevron-right';
import RotateCcw from 'lucide-react-native/icons/rotate-ccw';

import { AppButton } from '@/ui/AppButton';
import { colors } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { StudyBookCard } from '@/ui/books/StudyBookCard';
import type { ActiveExamPaper } from './examPaperRecords';

type ActiveExamPaperRowProps = {
  item: ActiveExamPaper;
  isRemoving: boolean;
  /** Some paper is being removed. */
  busy: boolean;
  onOpenMenu: () => void;
  onPractice: () => void;
  onReview: () => void;
};

/** A paper of the learner's bank. */
export function ActiveExamPaperRow({
  item,
  isRemoving,
  busy,
  onOpenMenu,
  onPractice,
  onReview,
}: ActiveExamPaperRowProps) {
  const { paper, progress, unresolvedWrongCount, activeSessionId } = item;
  const { completedQuestionCount, totalQuestionCount, progressPercent } = progress;
  return (
    <StudyBookCard
      cover={{ kind: 'question', seed: paper.id }}
      title={paper.title}
      progressLabel={`${completedQuestionCount}/${totalQuestionCount} 题 · ${progressPercent}%`}
      progressPercent={progressPercent}
      isMenuBusy={isRemoving}
      isMenuDisabled={busy}
      onOpenMenu={onOpenMenu}
    >
      <AppButton
        size="compact"
        tone="secondary"
        label={`错题 ${unresolvedWrongCount}`}
        disabled={busy || unresolvedWrongCount === 0}
        leftIcon={<Icon glyph={RotateCcw} size={15} color={colors.greenHouse} />}
        onPress={onReview}
      />
      <AppButton
        flex
        size="compact"
        label={activeSessionId ? '继续做题' : '开始做题'}
        disabled={busy}
        rightIcon={<Icon glyph={ChevronRight} size={17} color={colors.foam} />}
        onPress={onPractice}
      />
    </StudyBookCard>
  );
}
