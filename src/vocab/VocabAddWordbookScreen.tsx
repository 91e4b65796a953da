import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useAppRouter, useIsScreenInFront } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { useAppToast } from '@/ui/layers/AppToast';
import { CatalogHeader } from '@/ui/books/CatalogHeader';
import { spacing } from '@/ui/designTokens';
import { InfiniteFlatList } from '@/ui/lists/InfiniteFlatList';
import { pageStyles } from '@/ui/pageStyles';
import { useGoBack } from '@/ui/useGoBack';
import { usePagedInfiniteQuery } from '@/ui/lists/usePagedInfiniteQuery';
import { LibraryBookRow } from './LibraryBookRow';
import { OverLimitNotice } from './OverLimitNotice';
import { useActiveWordbookWrite } from './useActiveWordbookWrite';
import { buildActiveWordbooksQuery, buildVocabBookPagesQuery, buildVocabBookTagsQuery } from './vocabQueries';
import type { VocabBook } from './vocabRecords';
import { describeSelectionLimit, getSelection, getWordbookRoute } from './wordbooks';

const ALL_TAGS = 'all';

/** The catalogue, from which a learner chooses wordbooks to study. */
export function VocabAddWordbookScreen() {
  const router = useAppRouter();
  const goBack = useGoBack();
  const isInFront = useIsScreenInFront();
  const { showToast } = useAppToast();
  const asker = useAsker();
  const [searchText, setSearchText] = useState('');
  const [keyword, setKeyword] = useState('');
  const [tagId, setTagId] = useState(ALL_TAGS);

  const tags = useQuery(buildVocabBookTagsQuery(asker));
  const active = useQuery(buildActiveWordbooksQuery(asker));
  const books = usePagedInfiniteQuery(
    buildVocabBookPagesQuery(asker, {
      keyword: keyword || undefined,
      tagId: tagId === ALL_TAGS ? undefined : tagId,
    }),
  );
  const queries = [tags, active, books];
  const refresh = () => Promise.all(queries.map(({ refetch }) => refetch()));

  const addition = useActiveWordbookWrite('add', () => {
    // The learner may have gone on meanwhile.
    if (isInFront()) goBack();
  });
  const { limit, canAddMore } = getSelection(active.data);
  const selectedIds = new Set(active.data?.items.map(({ id }) => id));

  const add = ({ id }: VocabBook) =>
    canAddMore ? addition.write(id) : showToast(describeSelectionLimit(limit));

  return (
    <View style={pageStyles.page}>
      <CatalogHeader
        title="添加词书"
        placeholder="搜索词书名称、类型、等级"
        searchValue={searchText}
        onSearchValueChange={setSearchText}
        onSearchSubmit={() => setKeyword(searchText.trim())}
        filterDisplayMode="horizontal"
        filters={[
          { key: ALL_TAGS, label: '全部' },
          ...(tags.data?.items ?? []).map(({ id, name }) => ({ key: id, label: name })),
        ]}
        selectedFilterKeys={[tagId]}
        onFilterPress={setTagId}
      />
      <InfiniteFlatList
        {...books.listProps}
        // Without the learner's own list nobody knows which ones are on it.
        data={active.data ? books.items : []}
        hasNextPage={active.data !== undefined && books.hasNextPage}
        keyExtractor={({ id }) => id}
        renderItem={({ item, index }) => (
          <LibraryBookRow
            book={item}
            isSelected={selectedIds.has(item.id)}
            canAdd={canAddMore}
            isAdding={item.id === addition.pendingId}
            itemIndex={index}
            itemCount={books.items.length}
            onAdd={() => add(item)}
            onOpen={() => router.push(getWordbookRoute(item))}
          />
        )}
        ListHeaderComponent={<OverLimitNotice active={active.data} style={styles.notice} />}
        isInitialLoading={queries.some(({ isPending }) => isPending)}
        isError={queries.some(({ isError }) => isError)}
        // Below the rows the retry button asks for more of them, which would not mend the others.
        {...((tags.isError || active.isError) && { onLoadMore: refresh })}
        onRefresh={refresh}
        onRetry={refresh}
        errorTitle="词书读取失败"
        errorBody="请确认 API 服务已启动，并且当前账号登录状态有效。"
        emptyTitle="没有匹配的词书"
        emptyBody="换个关键词或筛选条件试试。"
        resetScrollKey={`${keyword}:${tagId}`}
      />
    </View>
  );
}

const styles = StyleSheet.create({ notice: { marginBottom: spacing.card } });
