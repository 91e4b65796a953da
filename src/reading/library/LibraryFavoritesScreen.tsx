import { StyleSheet, View } from 'react-native';
import { useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { colors, spacing } from '@/ui/designTokens';
import { InfiniteFlatList } from '@/ui/InfiniteFlatList';
import { TopBar } from '@/ui/TopBar';
import { usePagedInfiniteQuery } from '@/ui/usePagedInfiniteQuery';
import { buildFavoritesQuery } from '../learningQueries';
import { labelDate } from './articleMeta';
import { LearningListCard } from './LearningListCard';
import type { LearningLibrary } from './learningLibrary';
import { useLearningHistory } from './useLearningHistory';

/** What the learner has saved of one kind, on all phones. */
export function LibraryFavoritesScreen<Item extends { id: string }, Visit extends Item>({
  library,
}: {
  library: LearningLibrary<Item, Visit>;
}) {
  const { type, noun, detailPath, fetchFavorites } = library;
  const router = useAppRouter();
  const list = usePagedInfiniteQuery(buildFavoritesQuery(type, fetchFavorites, useAsker()));
  const { visits = [] } = useLearningHistory(library.history);

  return (
    <View style={styles.page}>
      <TopBar title={library.favoritesTitle} />
      <InfiniteFlatList
        data={list.items}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <LearningListCard
            library={library}
            item={item}
            label={labelDate('收藏于', item.savedAt)}
            isOpened={visits.some(({ id }) => id === item.id)}
            isSaved
            onPress={({ id }) => router.push({ pathname: detailPath, params: { id } })}
          />
        )}
        contentContainerStyle={styles.content}
        hasNextPage={list.hasNextPage}
        isInitialLoading={list.isLoading}
        isFetchingNextPage={list.isFetchingNextPage}
        isRefetching={list.isRefetching}
        isError={list.isError}
        onLoadMore={list.fetchNextPage}
        onRefresh={list.refresh}
        onRetry={list.refresh}
        emptyTitle={`还没有收藏${noun}`}
        emptyBody={`在${noun}详情页点收藏后，会出现在这里。`}
        errorTitle="收藏加载失败"
        errorBody="请确认 API 服务可访问，或稍后再试。"
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.cream },
  content: { width: '100%', maxWidth: 720, alignSelf: 'center', paddingTop: spacing.page },
});
