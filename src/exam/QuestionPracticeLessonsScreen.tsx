import { keepPreviousData, useInfiniteQuery } from '@tanstack/react-query';
import RotateCcw from 'lucide-react-native/icons/rotate-ccw';
import { useState } from 'react';
import { View } from 'react-native';

import {
  type ExamPaperPracticeCategoryKey,
  isMemberOf,
  parseExamPaperPracticeCategoryKey,
  QUESTION_CONTENT_CATEGORIES,
} from '@/contracts';
import { readRouteText, useAppFocusEffect, useAppLocalSearchParams } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { colors } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { LessonListHeader } from '@/ui/books/LessonListHeader';
import { LessonListPage } from '@/ui/books/LessonListPage';
import { LessonSelectionRow, type LessonRowTrailingAction } from '@/ui/books/LessonSelectionRow';
import { PageStatus } from '@/ui/status/PageStatus';
import { pageStyles } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { useLessonLocator } from '@/ui/books/useLessonLocator';
import { useLessonSize } from '@/ui/books/useLessonSize';
import { buildExamPaperLessonsQuery } from './examPaperQueries';
import type { ExamPaperPracticeLesson, ExamPaperPracticeModule } from './examPaperRecords';
import { EXAM_PAPER_LESSON_SIZE_OPTIONS, examPaperLessonSizePreference } from './lessonSize';
import { formatExamPaperLessonSummary, getPracticeCategoryLabel } from './practiceUnits';
import { ResetDialog } from './ResetDialog';
import { usePracticeReset } from './usePracticeReset';
import { usePracticeStart } from './usePracticeStart';

/** The lessons into which a large category of a paper is divided. */
export function QuestionPracticeLessonsScreen() {
  const params = useAppLocalSearchParams();
  const paperId = readRouteText(params.paperId);
  const category = readRouteText(params.category);
  const categoryKey = readRouteText(params.practiceCategoryKey);

  if (!paperId || !isMemberOf(QUESTION_CONTENT_CATEGORIES, category)) {
    return (
      <View style={pageStyles.page}>
        <TopBar title="选择分组" />
        <PageStatus title="请返回题库详情选择题类。" />
      </View>
    );
  }
  return (
    <LessonPicker
      key={[paperId, category, categoryKey].join(' ')}
      paperId={paperId}
      practised={{
        category,
        ...(parseExamPaperPracticeCategoryKey(categoryKey) && {
          practiceCategoryKey: categoryKey as ExamPaperPracticeCategoryKey,
        }),
      }}
      canChooseSize={readRouteText(params.canCustomizeGroupSize) === 'true'}
    />
  );
}

type LessonPickerProps = {
  paperId: string;
  practised: ExamPaperPracticeModule;
  /** Until the lessons themselves say so. */
  canChooseSize: boolean;
};

function LessonPicker({ paperId, practised, canChooseSize }: LessonPickerProps) {
  const asker = useAsker();
  const { userId } = asker;
  const categoryLabel = getPracticeCategoryLabel(practised);
  const categoryKey = practised.practiceCategoryKey ?? practised.category;

  const [storedSize, saveSize] = useLessonSize(examPaperLessonSizePreference, userId, paperId);
  const [serverSize, setServerSize] = useState<number>();
  const list = useInfiniteQuery({
    ...buildExamPaperLessonsQuery(asker, paperId, practised, serverSize ?? storedSize),
    // While the lessons are cut anew, the header keeps its figures.
    placeholderData: keepPreviousData,
  });
  const pages = list.data?.pages ?? [];
  const [firstPage] = pages;
  const lessons = list.isPlaceholderData ? [] : pages.flatMap((page) => page.lessons);
  const lessonSize = firstPage?.perLessonCount ?? storedSize ?? examPaperLessonSizePreference.usual;
  // The server may allow other sizes than this phone remembers. Asked once: it might never agree with itself.
  if (!list.isPlaceholderData && firstPage && serverSize === undefined && lessonSize !== storedSize) {
    setServerSize(lessonSize);
  }

  const { refetch } = list;
  // The learner comes back from a lesson.
  useAppFocusEffect(() => {
    if (asker.accessToken && storedSize) void refetch({ cancelRefetch: false });
  });

  const locator = useLessonLocator({
    contentKey: ['question', paperId, categoryKey].join(':'),
    userId,
    query: list,
    getLessons: (page) => page.lessons,
    goneMessage: '上次进入的分组已不存在，请重新选择。',
    failureMessage: '加载上次进入的分组失败，请检查网络后重试。',
  });

  const practice = usePracticeStart('lesson', paperId, ({ lessonIndex }) => locator.remember(lessonIndex));
  const reset = usePracticeReset({ paperId, practised, lessonSize, onDone: practice.forget });

  return (
    <LessonListPage
      title={`${categoryLabel} · 选择分组`}
      actions={[
        {
          key: 'reset',
          label: `重置${categoryLabel}进度`,
          icon: <Icon glyph={RotateCcw} size={20} color={colors.danger} />,
          onPress: reset.isPending ? undefined : () => reset.ask({ kind: 'category' }),
        },
      ]}
      areActionsDisabled={practice.isPending}
      query={list}
      lessons={lessons}
      keyExtractor={({ lessonIndex }) => `${lessonIndex}:${lessonSize}`}
      renderLesson={(lesson, place) => (
        <LessonRow
          lesson={lesson}
          isResumed={lesson.lessonIndex === firstPage?.resumeLessonIndex}
          disabled={practice.isPending}
          isResetDisabled={reset.isPending || practice.isPending}
          onPress={() => practice.start({ practised, lesson, lessonSize })}
          onReset={() => reset.ask({ kind: 'lesson', lesson })}
          {...place}
        />
      )}
      ListHeaderComponent={
        <LessonListHeader
          overline={categoryLabel}
          title={firstPage?.paper.title ?? '题库练习'}
          summary={
            firstPage
              ? formatExamPaperLessonSummary({
                  ...firstPage.moduleProgress,
                  category: practised.category,
                  effectiveGroupSize: lessonSize,
                  lessonCount: firstPage.meta.total,
                })
              : // Its line stays free.
                ' '
          }
        />
      }
      loadingTitle="正在生成分组"
      loadingBody="正在按当前每组题数生成分组。"
      errorTitle="分组加载失败"
      errorBody="请检查网络后重试。"
      emptyTitle="这个题类还没有题目"
      emptyBody="该题类发布题目后会在这里生成分组。"
      locator={locator}
      locateHint="定位到上一次实际进入的做题分组"
      size={{
        label: '设置每组题数',
        title: '每组题目数',
        body: '选择每组最多题数，分组会即时重算。每组最多 100 题。',
        sizes: EXAM_PAPER_LESSON_SIZE_OPTIONS,
        current: lessonSize,
        isFixed: !(firstPage?.canCustomizeGroupSize ?? canChooseSize),
        onSave(size) {
          setServerSize(undefined);
          saveSize(size);
        },
      }}
    >
      <ResetDialog {...reset.dialogProps} categoryLabel={categoryLabel} />
    </LessonListPage>
  );
}

type LessonRowProps = {
  lesson: ExamPaperPracticeLesson;
  isResumed: boolean;
  itemIndex: number;
  itemCount: number;
  disabled: boolean;
  isResetDisabled: boolean;
  onPress: () => void;
  onReset: () => void;
};

function LessonRow({ lesson, isResumed, isResetDisabled, onReset, ...row }: LessonRowProps) {
  const { lessonIndex, lessonLabel, questionCount, completedQuestionCount, completed, activeSessionId } =
    lesson;
  const state = completed ? '，已完成，可重新练习' : isResumed ? '，学到这里' : '';
  const resetAction: LessonRowTrailingAction = {
    label: '重置',
    accessibilityLabel: `重置${lessonLabel}做题进度`,
    disabled: isResetDisabled,
    onPress: onReset,
  };
  return (
    <LessonSelectionRow
      index={lessonIndex + 1}
      title={activeSessionId ? `${lessonLabel} · 继续` : lessonLabel}
      progressLabel={`已完成 ${completedQuestionCount} 题 / 共 ${questionCount} 题`}
      progressPercent={questionCount > 0 ? Math.round((completedQuestionCount / questionCount) * 100) : 0}
      completed={completed}
      resume={isResumed}
      accessibilityLabel={`${lessonLabel}，已完成 ${completedQuestionCount} 题，共 ${questionCount} 题${state}`}
      trailingAction={completedQuestionCount > 0 || activeSessionId ? resetAction : undefined}
      {...row}
    />
  );
}
