import RotateCcw from 'lucide-react-native/icons/rotate-ccw';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import {
  isMemberOf,
  QUESTION_CONTENT_CATEGORIES,
  QUESTION_CONTENT_CATEGORY_LABELS,
  type QuestionContentCategory,
} from '@/contracts';
import { readRouteText, useAppFocusEffect, useAppLocalSearchParams } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { readLearnerMessage } from '@/session/requestErrors';
import { colors, shadows, spacing } from '@/ui/designTokens';
import { GlassSegmentedControl } from '@/ui/GlassSegmentedControl';
import { IconButton } from '@/ui/IconButton';
import { InfiniteFlatList } from '@/ui/lists/InfiniteFlatList';
import { PageStatus } from '@/ui/status/PageStatus';
import { pageStyles, wideColumn } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { usePagedInfiniteQuery } from '@/ui/lists/usePagedInfiniteQuery';
import { ConfirmDialog } from '../ConfirmDialog';
import { buildWrongQuestionsQuery } from '../examPaperQueries';
import type { ExamPaperWrongSort } from '../examPaperRecords';
import { useWrongAnswerReset } from './useWrongAnswerReset';
import { useWrongReview } from './useWrongReview';
import { WrongQuestionRow } from './WrongQuestionRow';
import { buildWrongQuestionListQuery } from './wrongQuestionLists';

/** What was answered wrong in one category, to be practised again. */
export function QuestionWrongCategoryScreen() {
  const params = useAppLocalSearchParams();
  const category = readRouteText(params.category);
  return (
    <View style={pageStyles.page}>
      {isMemberOf(QUESTION_CONTENT_CATEGORIES, category) ? (
        <WrongQuestionList
          category={category}
          paperId={readRouteText(params.paperId).trim() || undefined}
          paperTitle={readRouteText(params.paperTitle).trim()}
        />
      ) : (
        <>
          <TopBar title="错题本" />
          <PageStatus icon={RotateCcw} title="题型不存在" body="请返回错题集后重新选择题型。" />
        </>
      )}
    </View>
  );
}

const SORTS = [
  { label: '默认排序', value: 'default' },
  { label: '高频错题', value: 'wrong_count_desc' },
] as const satisfies { label: string; value: ExamPaperWrongSort }[];

type WrongQuestionListProps = { category: QuestionContentCategory; paperId?: string; paperTitle: string };

function WrongQuestionList({ category, paperId, paperTitle }: WrongQuestionListProps) {
  const asker = useAsker();
  const label = QUESTION_CONTENT_CATEGORY_LABELS[category];
  const [sort, setSort] = useState<ExamPaperWrongSort>('default');
  const list = usePagedInfiniteQuery(
    buildWrongQuestionsQuery(asker, buildWrongQuestionListQuery({ paperId, category, sort })),
  );
  const total = list.data?.pages[0]?.meta.total;
  const review = useWrongReview(category, sort);
  const reset = useWrongAnswerReset({ category, paperId, sort });

  const { refetch } = list;
  // The learner comes back from a review.
  useAppFocusEffect(() => {
    if (asker.accessToken) void refetch({ cancelRefetch: false });
  });

  return (
    <>
      <TopBar
        title={`${label}错题本`}
        subtitle={
          [total !== undefined && `${total} 组内容`, paperTitle].filter(Boolean).join(' · ') ||
          (list.isError ? undefined : '')
        }
      />
      <InfiniteFlatList
        {...list.listProps}
        keyExtractor={(question) => `${question.paperId}:${question.paperGroupId}`}
        renderItem={({ item }) => (
          <WrongQuestionRow
            question={item}
            disabled={review.isPending}
            isStarting={item.paperGroupId === review.startedGroupId}
            onPress={() => review.start(item)}
          />
        )}
        FixedHeaderComponent={
          <View style={styles.header}>
            <View style={styles.sort}>
              <GlassSegmentedControl items={SORTS} selectedValue={sort} onChange={setSort} />
            </View>
            <ResetButton isBusy={reset.isPending} disabled={!total || reset.isPending} onPress={reset.ask} />
          </View>
        }
        errorTitle="错题列表加载失败"
        errorBody={readLearnerMessage(list.error) || '请检查网络后重试。'}
        emptyTitle={`还没有未解决的${label}错题`}
        emptyBody="完成错题后，它会从当前列表中移除。"
        noMoreText="没有更多错题了"
        resetScrollKey={sort}
      />
      <ConfirmDialog
        visible={reset.isAsking}
        title="重置错题答案？"
        body={`将清除当前${label}错题本中所有已保存的答案，错题仍会保留在错题本中。清除后可重新作答。`}
        action="重置"
        isBusy={reset.isPending}
        onConfirm={reset.confirm}
        onClose={reset.cancel}
      />
    </>
  );
}

type ResetButtonProps = { isBusy: boolean; disabled: boolean; onPress: () => void };

function ResetButton({ isBusy, disabled, onPress }: ResetButtonProps) {
  return (
    <IconButton
      look="outlined"
      glyph={RotateCcw}
      icon={{ color: colors.danger }}
      label="重置错题答案"
      isBusy={isBusy}
      disabled={disabled}
      style={shadows.card}
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({
  header: {
    ...wideColumn,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    paddingHorizontal: spacing.page,
    paddingTop: spacing.card,
  },
  sort: { flex: 1 },
});
