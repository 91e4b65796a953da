import { ConfirmDialog } from './ConfirmDialog';
import type { ExamPaperPracticeLesson } from './examPaperRecords';

/** A whole category, or one of its lessons. */
export type ResetTarget = { kind: 'category' } | { kind: 'lesson'; lesson: ExamPaperPracticeLesson };

type ResetDialogProps = {
  /** Shown while there is one. */
  target: ResetTarget | undefined;
  categoryLabel: string;
  isResetting: boolean;
  onClose: () => void;
  onConfirm: (target: ResetTarget) => void;
};

export function ResetDialog({ target, categoryLabel, isResetting, onClose, onConfirm }: ResetDialogProps) {
  if (!target) return null;
  const cleared =
    target.kind === 'lesson'
      ? `将清空“${target.lesson.lessonLabel}”内所有已答题记录和进度`
      : `将清空当前${categoryLabel}题类的全部已答题记录和进度`;
  return (
    <ConfirmDialog
      visible
      title={target.kind === 'lesson' ? '重置本组进度？' : '重置当前题类进度？'}
      body={`${cleared}，之后可重新作答。错题本记录不会被删除。`}
      action="重置"
      isBusy={isResetting}
      onConfirm={() => onConfirm(target)}
      onClose={onClose}
    />
  );
}
