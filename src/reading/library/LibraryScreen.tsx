import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import type { CatalogFilterPanelProps } from '@/ui/books/CatalogFilterPanel';
import { catalogHeaderContentGap } from '@/ui/books/catalogFilters';
import { CatalogHeader } from '@/ui/books/CatalogHeader';
import { InfiniteFlatList } from '@/ui/lists/InfiniteFlatList';
import { pageStyles } from '@/ui/pageStyles';
import { type PagedInfiniteQueryOptions, usePagedInfiniteQuery } from '@/ui/lists/usePagedInfiniteQuery';
import { buildSavedIdsQuery, learningQueryKeys } from '../learningQueries';
import { LearningListCard } from './LearningListCard';
import { LibraryQuickActions } from './LibraryQuickActions';
import type { LearningLibrary } from './learningLibrary';
import { useLearningHistory } from './useLearningHistory';

type LibraryScreenProps<Item extends { id: string }, Visit extends Item> = {
  library: LearningLibrary<Item, Visit>;
  buildListQuery: (keyword: string) => PagedInfiniteQueryOptions<Item>;
  /** A tab has no way back. */
  isTab?: boolean;
  filters?: Pick<
    CatalogFilterPanelProps,
    'filterGroups' | 'collapsibleFilterGroups' | 'selectedFilterKeys' | 'onFilterPress'
  >;
};

/** All that is published of one kind, with its search. */
export function LibraryScreen<Item extends { id: string }, Visit extends Item>({
  library,
  buildListQuery,
  isTab,
  filters,
}: LibraryScreenProps<Item, Visit>) {
  const { type, noun, title, detailPath, favoritesPath, historyPath } = library;
  const router = useAppRouter();
  const asker = useAsker();
  const queryClient = useQueryClient();
  const [searchText, setSearchText] = useState('');
  const [keyword, setKeyword] = useState('');
  const list = usePagedInfiniteQuery(buildListQuery(keyword));
  const listedIds = list.items.map(({ id }) => id);
  const { data: savedIds = [] } = useQuery(buildSavedIdsQuery(type, asker, listedIds));
  const { visits = [], remember } = useLearningHistory(library.history);

  const tags = filters?.selectedFilterKeys ?? [];
  const isFiltered = keyword !== '' || tags.length > 0;

  function open(item: Item) {
    remember(item);
    router.push({ pathname: detailPath, params: { id: item.id } });
  }

  return (
    <View style={pageStyles.page}>
      <CatalogHeader
        title={title}
        isTab={isTab}
        placeholder={library.searchPlaceholder}
        searchValue={searchText}
        onSearchValueChange={setSearchText}
        onSearchSubmit={() => setKeyword(searchText.trim())}
        rightAccessory={
          <LibraryQuickActions title={title} favoritesPath={favoritesPath} historyPath={historyPath} />
        }
        {...filters}
      />
      <InfiniteFlatList
        {...list.listProps}
        onRefresh={() => {
          void queryClient.invalidateQueries({ queryKey: learningQueryKeys.savedIds(type, asker.userId) });
          void list.refetch();
        }}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <LearningListCard
            library={library}
            item={item}
            isOpened={visits.some(({ id }) => id === item.id)}
            isSaved={savedIds.includes(item.id)}
            onPress={open}
          />
        )}
        contentContainerStyle={styles.content}
        resetScrollKey={[keyword, ...tags].join('|')}
        loadingTitle={`正在加载${noun}`}
        loadingBody={library.loadingBody}
        emptyTitle={isFiltered ? `没有找到相关${noun}` : library.emptyTitle}
        emptyBody={isFiltered ? library.notFoundBody : library.emptyBody}
        errorTitle={`${noun}加载失败`}
        errorBody="请确认 API 服务可访问，并且 EXPO_PUBLIC_API_BASE_URL 指向 /api/v1。"
        noMoreText="已经到底了"
      />
    </View>
  );
}

const styles = StyleSheet.create({ content: { paddingTop: catalogHeaderContentGap } });
