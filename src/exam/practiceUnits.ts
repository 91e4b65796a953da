import {
  DIRECT_EXAM_PAPER_PRACTICE_UNIT_LIMIT,
  parseExamPaperPracticeCategoryKey,
  QUESTION_CONTENT_CATEGORY_LABELS,
  type QuestionContentCategory,
} from '@/contracts';
import type { ExamPaperPracticeCategorySummary, ExamPaperPracticeModule } from './examPaperRecords';

/** What the learner has chosen to practise: papers give some of their parts names of their own. */
export function getPracticeCategoryLabel({ category, practiceCategoryKey }: ExamPaperPracticeModule): string {
  const customName = parseExamPaperPracticeCategoryKey(practiceCategoryKey ?? '')?.customPracticeCategory;
  // A newer server may know others.
  return customName ?? QUESTION_CONTENT_CATEGORY_LABELS[category] ?? '大题';
}

/** What a category is counted in: grammar in questions, all others in texts with their questions. */
export function examPaperPracticeCounts({
  category,
  questionCount,
  groupCount,
}: ExamPaperPracticeCategorySummary): { total: number; kind: 'question' | 'group' } {
  return category === 'grammar'
    ? { total: questionCount, kind: 'question' }
    : { total: groupCount, kind: 'group' };
}

/** So few units are practised at once, without a choice of lessons. */
export function shouldBypassExamPaperLessonSelection(units: number): boolean {
  return units <= DIRECT_EXAM_PAPER_PRACTICE_UNIT_LIMIT;
}

export function formatExamPaperOverviewCounts(
  questionCount: number,
  groupCount: number,
  canCustomizeGroupSize: boolean,
): string {
  return canCustomizeGroupSize ? `${questionCount} 题` : `${questionCount} 小题 · ${groupCount} 道大题`;
}

export function formatExamPaperCategoryHint(isSelected: boolean): string | undefined {
  return isSelected ? undefined : '加入题库后才可选择题类。';
}

export function formatExamPaperLessonSummary({
  category,
  completedQuestionCount,
  effectiveGroupSize,
  lessonCount,
  totalQuestionCount,
}: {
  category: QuestionContentCategory;
  completedQuestionCount: number;
  effectiveGroupSize: number;
  lessonCount: number;
  totalQuestionCount: number;
}): string {
  const lessons = category === 'grammar' ? `每组最多 ${effectiveGroupSize} 题` : `共 ${lessonCount} 道大题`;
  return `${lessons} · 已完成 ${completedQuestionCount}/${totalQuestionCount}`;
}
