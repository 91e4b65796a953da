import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';

import { useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { useOnceSessionKnown } from '@/session/useOnceSessionKnown';
import { CatalogHeader } from '@/ui/books/CatalogHeader';
import { spacing } from '@/ui/designTokens';
import { InfiniteFlatList } from '@/ui/lists/InfiniteFlatList';
import { pageStyles } from '@/ui/pageStyles';
import { GrammarCompactRow } from './GrammarCompactRow';
import { GrammarFilters } from './GrammarFilters';
import { buildGrammarPointsQuery } from './grammarGuideQueries';
import type { GrammarGuidePointEntry } from './grammarGuideRecords';
import { GrammarCompactSkeleton, GrammarGuideListSkeleton } from './GrammarListSkeletons';
import { buildGrammarListRows, type GrammarDisplayMode, type GrammarFilter } from './grammarLists';
import { GrammarPointCard } from './GrammarPointCard';
import { GrammarProgressCard } from './GrammarProgressCard';

/** The grammar guide: every point of one half, or the learner's favourites. */
export function GrammarScreen() {
  const router = useAppRouter();
  const reader = useAsker();
  const [keyword, setKeyword] = useState('');
  const [filter, setFilter] = useState<GrammarFilter>('morphology');
  const [displayMode, setDisplayMode] = useState<GrammarDisplayMode>('list');
  const guide = useQuery(
    buildGrammarPointsQuery(reader, {
      keyword,
      categoryType: filter === 'favorite' ? undefined : filter,
      favoriteOnly: filter === 'favorite',
    }),
  );

  // Of the former list, only the sizes of the tabs stay in sight.
  const isLoading = guide.isPending || guide.isPlaceholderData;
  const points = (!isLoading && guide.data?.items) || [];

  const openDetail = ({ id }: GrammarGuidePointEntry) =>
    router.push({ pathname: '/grammar-guide-detail', params: { id } });
  const openQuiz = ({ id }: GrammarGuidePointEntry) =>
    router.push({ pathname: '/grammar-guide-quiz', params: { id } });
  const openFavorites = useOnceSessionKnown(() =>
    reader.accessToken ? setFilter('favorite') : router.push('/profile'),
  );
  const chooseFilter = (chosen: GrammarFilter) =>
    chosen === 'favorite' ? openFavorites() : setFilter(chosen);

  return (
    <View style={pageStyles.page}>
      <CatalogHeader
        title="语法宝典"
        placeholder="搜索语法点"
        searchValue={keyword}
        onSearchValueChange={setKeyword}
        onSearchSubmit={Keyboard.dismiss}
      />
      <InfiniteFlatList
        data={buildGrammarListRows(points, displayMode)}
        keyExtractor={({ key }) => key}
        renderItem={({ item: row }) =>
          row.kind === 'point' ? (
            <GrammarPointCard point={row.point} onOpenDetail={openDetail} onOpenQuiz={openQuiz} />
          ) : (
            <GrammarCompactRow row={row} onOpenDetail={openDetail} />
          )
        }
        ListHeaderComponent={
          <View style={styles.head}>
            <GrammarProgressCard
              isLoading={isLoading}
              isGuest={reader.accessToken === null}
              progress={reader.accessToken ? guide.data?.progress : undefined}
              displayMode={displayMode}
              onDisplayModeChange={setDisplayMode}
              onOpenOverview={() => router.push('/grammar-overview')}
            />
            <GrammarFilters list={guide.data} filter={filter} onFilterChange={chooseFilter} />
          </View>
        }
        isInitialLoading={isLoading}
        initialLoadingComponent={
          displayMode === 'compact' ? <GrammarCompactSkeleton /> : <GrammarGuideListSkeleton />
        }
        isError={guide.isError}
        onRetry={guide.refetch}
        errorTitle="语法宝典加载失败"
        errorBody="请确认网络和 API 服务后重试。"
        nextPageErrorTitle="语法宝典加载失败"
        nextPageErrorBody="请确认网络和 API 服务后重试。"
        emptyTitle="暂无匹配知识点"
        emptyBody="换个关键词或筛选条件再试。"
        noMoreText=""
        resetScrollKey={`${filter} ${keyword}`}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  head: { gap: spacing.card, marginHorizontal: spacing.page, marginBottom: spacing.card },
});
