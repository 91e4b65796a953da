import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { View } from 'react-native';

import { useAppFocusEffect, useAppRouter, useIsScreenInFront } from '@/platform/router';
import { showAlert } from '@/platform/showAlert';
import { useAsker } from '@/session/asker';
import { readLearnerMessage } from '@/session/requestErrors';
import { AppDialog } from '@/ui/layers/AppDialog';
import { useAppToast } from '@/ui/layers/AppToast';
import { CatalogHeader } from '@/ui/books/CatalogHeader';
import { InfiniteFlatList } from '@/ui/lists/InfiniteFlatList';
import { pageStyles, wideColumn } from '@/ui/pageStyles';
import { usePagedInfiniteQuery } from '@/ui/lists/usePagedInfiniteQuery';
import {
  type ExamPaperCatalogSelection,
  getExamPaperCatalogFilterGroups,
  getSelectedFilterKeys,
  toggleExamPaperCatalogSelection,
} from './examPaperCatalogSelection';
import { buildExamPaperCatalogQuery, buildExamPaperTagsQuery } from './examPaperQueries';
import type { ExamPaperSummary } from './examPaperRecords';
import { QuestionBankCard } from './QuestionBankCard';
import { useBankChange } from './useBankChange';

/** The catalogue, from which a learner chooses papers to practise. */
export function QuestionBankListScreen() {
  const router = useAppRouter();
  const isInFront = useIsScreenInFront();
  const { showToast } = useAppToast();
  const asker = useAsker();
  const { accessToken } = asker;
  const [searchText, setSearchText] = useState('');
  const [keyword, setKeyword] = useState('');
  const [selection, setSelection] = useState<ExamPaperCatalogSelection>({});
  const [addedPaper, setAddedPaper] = useState<ExamPaperSummary>();

  const tags = useQuery(buildExamPaperTagsQuery(asker));
  const papers = usePagedInfiniteQuery(
    buildExamPaperCatalogQuery(asker, { ...(keyword && { keyword }), ...selection }),
  );
  const refresh = () => Promise.all([papers.refetch(), tags.refetch()]);

  const { refetch: refetchPapers } = papers;
  const { refetch: refetchTags } = tags;
  useAppFocusEffect(() => {
    if (!accessToken) return;
    void refetchPapers({ cancelRefetch: false });
    void refetchTags({ cancelRefetch: false });
  });

  const bank = useBankChange({
    keyKind: 'selection',
    failureMessages: { add: '添加试卷失败。', remove: '移除题库失败。' },
    onDone(change, paper) {
      // The learner may be looking at a paper by now.
      if (change === 'add') setAddedPaper(isInFront() ? paper : undefined);
      else showToast(`已将“${paper.title}”从我的题库移除。`, { tone: 'success' });
    },
  });

  function pressBankButton(paper: ExamPaperSummary) {
    const [firstPage] = papers.data?.pages ?? [];
    if (paper.selected) confirmRemoval(paper, () => bank.change('remove', paper));
    else if (firstPage?.canAddMore === false) showToast(describeFullBank(firstPage.selectionLimit));
    else bank.change('add', paper);
  }

  const { catalogType = 'all', tagId = 'all' } = selection;
  const closeDialog = () => setAddedPaper(undefined);

  return (
    <View style={pageStyles.page}>
      <CatalogHeader
        title="题库"
        placeholder="搜索试卷名称"
        searchValue={searchText}
        onSearchValueChange={setSearchText}
        onSearchSubmit={() => setKeyword(searchText.trim())}
        filterGroups={getExamPaperCatalogFilterGroups(tags.data?.items ?? [])}
        selectedFilterKeys={getSelectedFilterKeys(selection)}
        onFilterPress={(key) => setSelection(toggleExamPaperCatalogSelection(selection, key))}
      />
      <InfiniteFlatList
        {...papers.listProps}
        keyExtractor={({ id }) => id}
        renderItem={({ item, index }) => (
          <QuestionBankCard
            paper={item}
            itemIndex={index}
            itemCount={papers.items.length}
            isBankBusy={bank.isPending}
            onOpen={() => router.push({ pathname: '/question-bank-detail', params: { paperId: item.id } })}
            onPressBank={() => pressBankButton(item)}
          />
        )}
        isInitialLoading={papers.isLoading || tags.isLoading}
        isError={papers.isError || tags.isError}
        // Below the rows the retry button asks for more of them, which would not bring the tags back.
        {...(tags.isError && { onLoadMore: refresh })}
        onRetry={refresh}
        errorTitle="试卷加载失败"
        errorBody={readLearnerMessage(tags.error ?? papers.error) || '请检查网络后重试。'}
        emptyTitle="暂无已发布试卷"
        emptyBody="请更换关键词或题型筛选后重试。"
        resetScrollKey={`${keyword}:${catalogType}:${tagId}`}
        contentContainerStyle={wideColumn}
      />
      <AppDialog
        visible={addedPaper !== undefined}
        title="添加成功"
        body={`“${addedPaper?.title}”已加入我的题库。`}
        onClose={closeDialog}
        primaryAction={{
          label: '回到我的题库',
          onPress() {
            closeDialog();
            router.replace('/practice');
          },
        }}
        secondaryAction={{ label: '留在本页', onPress: closeDialog }}
      />
    </View>
  );
}

function describeFullBank(limit: number | null | undefined): string {
  return limit
    ? `当前最多可同时学习 ${limit} 张试卷，请先移除一张再添加。`
    : '同时学习试卷名额已满，请先移除一张再添加。';
}

function confirmRemoval({ title }: ExamPaperSummary, remove: () => void) {
  showAlert(
    '移除题库？',
    `“${title}” 将从我的题库移除，做题进度、历史答案和错题都会保留，之后重新添加仍可继续。`,
    [
      { text: '取消', style: 'cancel' },
      { text: '移除', style: 'destructive', onPress: remove },
    ],
  );
}
