import { keepPreviousData, useInfiniteQuery, useQueryClient } from '@tanstack/react-query';

import { isVocabPracticeMode, type VocabPracticeMode } from '@/contracts';
import { readRouteText, useAppFocusEffect, useAppLocalSearchParams, useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { LessonListHeader } from '@/ui/books/LessonListHeader';
import { LessonListPage } from '@/ui/books/LessonListPage';
import { LessonSelectionRow } from '@/ui/books/LessonSelectionRow';
import { useLessonLocator } from '@/ui/books/useLessonLocator';
import { useLessonSize } from '@/ui/books/useLessonSize';
import { VOCAB_STUDY_GROUP_SIZE_OPTIONS, vocabStudyGroupSizePreference } from './groupSize';
import { describeOutdatedLesson } from './study/describeOutdatedLesson';
import { type LessonAddress, readLessonAddress } from './study/lessonAddress';
import { getVocabStudyRoute } from './studyRoutes';
import { buildLessonListQuery, vocabQueryKeys } from './vocabQueries';
import type { VocabStudyGroupSummary } from './vocabRecords';

const MODE_LABELS: Record<VocabPracticeMode, string> = {
  traditional: '传统',
  flashcard: '闪卡',
  choice: '选择',
  dictation: '听写',
  radio: '电台',
};

/** The lessons of a wordbook, of the learner's favourites or of a topic. */
export function VocabStudyGroupsScreen() {
  const params = useAppLocalSearchParams();
  const address = readLessonAddress(params);
  const mode = readRouteText(params.mode);
  return (
    <LessonPicker
      key={address.key}
      address={address}
      mode={isVocabPracticeMode(mode) ? mode : 'traditional'}
    />
  );
}

function LessonPicker({ address, mode }: { address: LessonAddress; mode: VocabPracticeMode }) {
  const { collectionId, source } = address;
  const { sourceType, releaseId, topicId } = source;
  const router = useAppRouter();
  const queryClient = useQueryClient();
  const asker = useAsker();
  const { userId } = asker;
  const [storedSize, saveGroupSize] = useLessonSize(vocabStudyGroupSizePreference, userId, collectionId);
  const groupSize = storedSize ?? vocabStudyGroupSizePreference.usual;

  const list = useInfiniteQuery({
    ...buildLessonListQuery(asker, address, storedSize),
    // While the lessons are cut anew, the header keeps its figures.
    placeholderData: keepPreviousData,
  });
  const outdated = describeOutdatedLesson(source, list.error);
  const pages = list.data?.pages ?? [];
  const lessons = list.isPlaceholderData ? [] : pages.flatMap(({ groups }) => groups);
  const [firstPage] = pages;

  // The learner comes back from a lesson.
  useAppFocusEffect(() => {
    const queryKey = vocabQueryKeys.lessonLists(userId, source, collectionId);
    void queryClient.invalidateQueries({ queryKey });
  });

  const locator = useLessonLocator({
    contentKey: ['vocab', sourceType || 'wordCollection', releaseId, topicId, collectionId].join(':'),
    userId,
    query: list,
    getLessons: ({ groups }) => groups,
    goneMessage: '上次进入的课次已不存在，请重新选择。',
    failureMessage: '加载上次进入的课次失败，请检查网络后重试。',
  });

  function enter({ groupIndex, groupSize: size, groupStart, sourceCursor }: VocabStudyGroupSummary) {
    const route = getVocabStudyRoute(mode, collectionId, {
      target: 'mode',
      // Routes count from 1.
      groupIndex: groupIndex + 1,
      groupSize: size,
      groupStart,
      sourceCursor,
      sourceType,
      releaseId,
      topicId,
    });
    if (!route) return;
    locator.remember(groupIndex);
    router.push(route);
  }

  return (
    <LessonListPage
      title="选择课次"
      query={list}
      lessons={lessons}
      keyExtractor={({ groupIndex, groupStart, totalCount }) =>
        [groupIndex, groupStart, totalCount].join(':')
      }
      renderLesson={(lesson, place) => (
        <LessonRow
          lesson={lesson}
          isResumed={lesson.groupIndex === firstPage?.resumeGroupIndex}
          onPress={() => enter(lesson)}
          {...place}
        />
      )}
      ListHeaderComponent={
        <LessonListHeader
          overline={`${MODE_LABELS[mode]}模式`}
          title={firstPage?.book.title ?? '词书学习'}
          summary={[
            `每组 ${groupSize} 词`,
            ...(firstPage ? [`已学 ${firstPage.learnedWords}/${firstPage.book.totalWords}`] : []),
          ].join(' · ')}
        />
      }
      loadingTitle="正在生成课次"
      loadingBody="正在按当前每组词数生成课次。"
      errorTitle={outdated?.title ?? '词书加载失败'}
      errorBody={outdated?.body ?? '请检查网络后重试。'}
      errorAction={outdated?.action}
      emptyTitle="这个词书还没有单词"
      emptyBody="导入或选择其他词书后再开始学习。"
      locator={locator}
      locateHint="定位到上一次实际进入的课次"
      size={{
        label: '设置每组词数',
        title: '每组单词数',
        body: '这个设置只保存在当前设备，调整后课次会即时重算。每组最多 100 词。',
        sizes: VOCAB_STUDY_GROUP_SIZE_OPTIONS,
        current: groupSize,
        onSave: saveGroupSize,
      }}
    />
  );
}

type LessonRowProps = {
  lesson: VocabStudyGroupSummary;
  isResumed: boolean;
  itemIndex: number;
  itemCount: number;
  onPress: () => void;
};

function LessonRow({ lesson, isResumed, ...row }: LessonRowProps) {
  const { groupIndex, learnedCount, totalCount, completed } = lesson;
  const lessonLabel = lesson.lessonLabel || `第 ${groupIndex + 1} 课`;
  const state = completed ? '，已完成，可重新学习' : isResumed ? '，学到这里' : '';
  return (
    <LessonSelectionRow
      index={groupIndex + 1}
      title={lessonLabel}
      progressLabel={`已背 ${learnedCount} 词 / 共 ${totalCount} 词`}
      progressPercent={totalCount > 0 ? Math.round((learnedCount / totalCount) * 100) : 0}
      completed={completed}
      resume={isResumed}
      accessibilityLabel={`${lessonLabel}，已背 ${learnedCount} 词，共 ${totalCount} 词${state}`}
      {...row}
    />
  );
}
