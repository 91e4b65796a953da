import { buildExamPaperCorrectionTarget, useContentCorrection } from '@/dictionary';
import type { ExamPaperPracticeGroupView } from '../examPaperRecords';

/** Reports of errors in a group, or in its only question. */
export function useGroupCorrection(
  { session, group: { id, material, questions } }: ExamPaperPracticeGroupView,
  contentMode: string,
) {
  const { open, isPending, dialogProps } = useContentCorrection();
  const target = buildExamPaperCorrectionTarget({
    sessionId: session.id,
    paperGroupId: id,
    paperQuestionIds: questions.map((question) => question.id),
  });
  const preview = material.title?.trim() || questions[0]?.prompt || '当前题组';
  return {
    isPending,
    dialogProps,
    /** Left out: there is nothing to report. */
    open: target && (() => void open({ target, entryMode: 'questionPractice', contentMode, preview })),
  };
}
