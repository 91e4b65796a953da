import type { ExamPaperPracticeGroupView } from '../examPaperRecords';

export function isBeingGraded({ latestSubmission }: ExamPaperPracticeGroupView): boolean {
  return ['pending', 'processing'].includes(latestSubmission?.gradingStatus ?? '');
}
