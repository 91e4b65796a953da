/*
 * Shows the saved items of one library as an endless list, newest requests going through the
 * shared paged query. The library supplies the fetcher, the wording and the detail path, so one
 * screen serves each kind. The phone's own history is read beside it, only to tell which saved
 * items were opened here.
 */
import { View } from 'react-native';
import { useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { InfiniteFlatList } from '@/ui/lists/InfiniteFlatList';
import { pageStyles } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { usePagedInfiniteQuery } from '@/ui/lists/usePagedInfiniteQuery';
import { buildFavoritesQuery } from '../learningQueries';
import { labelDate } from './articleMeta';
import { LearningListCard } from './LearningListCard';
import type { LearningLibrary } from './learningLibrary';
import { useLearningHistory } from './useLearningHistory';

/** What the learner has saved of one kind, on all phones. */
export function LibraryFavoritesScreen<Item extends { id: string }, Visit extends Item>({
  library,
}: {
  /**
   * A visit is an item with more to it, so the same library can describe both.
   */
  library: LearningLibrary<Item, Visit>;
}) {
  const { type, noun, detailPath, fetchFavorites } = library;
  const router = useAppRouter();
  // Without a token the query is skipped, so nothing is requested for a guest.
  const list = usePagedInfiniteQuery(buildFavoritesQuery(type, fetchFavorites, useAsker()));
  // Until the history is loaded the list is empty, and items show as not opened.
  const { visits = [] } = useLearningHistory(library.history);

  return (
    <View style={pageStyles.page}>
      <TopBar title={library.favoritesTitle} />
      <InfiniteFlatList
        {...list.listProps}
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
        emptyTitle={`还没有收藏${noun}`}
        emptyBody={`在${noun}详情页点收藏后，会出现在这里。`}
        errorTitle="收藏加载失败"
        errorBody="请确认 API 服务可访问，或稍后再试。"
      />
    </View>
  );
}
