/*
 * Two screens, favourites and past sentences, that differ only in a `library` object given to one
 * shared list screen. That screen pages through the query, turns the loaded items into audio
 * tracks, and lets one player serve all the rows. `getKey` ties it together: the same string is
 * the list key, the track id and the test for which row is active, so these uses must stay equal.
 */
import { View } from 'react-native';
import { PageAudioResourceGate } from '@/audio/PageAudioResourceGate';
import { usePreparedPageAudioTracks } from '@/audio/usePreparedPageAudioTracks';
import { type Asker, useAsker } from '@/session/asker';
import { InfiniteFlatList } from '@/ui/lists/InfiniteFlatList';
import { pageStyles } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { type PagedInfiniteQueryOptions, usePagedInfiniteQuery } from '@/ui/lists/usePagedInfiniteQuery';
import { useLearningPlayer } from '../detail/useLearningPlayer';
import { buildDailyFavoritesQuery, buildDailyHistoryQuery } from './dailyFollowReadingQueries';
import type { DailyFollowReadingSentence } from './dailyFollowReadingRecords';
import { DailySentenceRow } from './DailySentenceRow';

/**
 * What sets one list apart from the other. `Item` is inferred from `buildQuery`, so `getKey` and
 * `describeDate` can read fields that only that list has, such as `savedAt` or `dateKey`.
 */
type DailySentenceLibrary<Item extends DailyFollowReadingSentence> = {
  title: string;
  emptyTitle: string;
  emptyBody: string;
  /**
   * Takes the asker because both lists belong to a learner: the user id goes into the cache key
   * and the token into the request.
   */
  buildQuery: (asker: Asker) => PagedInfiniteQueryOptions<Item>;
  /** A sentence may have had several days. */
  getKey: (item: Item) => string;
  /** When it was saved, or had its day. */
  describeDate: (item: Item) => string;
  canRemove: boolean;
};

export function DailyFollowReadingFavoritesScreen() {
  return (
    <DailySentenceLibraryScreen
      library={{
        title: '跟读收藏',
        emptyTitle: '还没有收藏语句',
        emptyBody: '在每日跟读主卡点收藏后，会出现在这里。',
        buildQuery: buildDailyFavoritesQuery,
        // The id alone is enough to tell favourites apart; the prefix marks the track as one of
        // this list.
        getKey: ({ id }) => `favorite:${id}`,
        // The first ten characters of an ISO timestamp are its day. When `savedAt` is empty, `&&`
        // returns the empty text, so the row does not show the prefix with nothing behind it.
        describeDate: ({ savedAt }) => savedAt && `收藏于 ${savedAt.slice(0, 10)}`,
        canRemove: true,
      }}
    />
  );
}

export function DailyFollowReadingHistoryScreen() {
  return (
    <DailySentenceLibraryScreen
      library={{
        title: '往期语句',
        emptyTitle: '还没有往期语句',
        emptyBody: '完成每日轮换后，往期语句会出现在这里。',
        buildQuery: buildDailyHistoryQuery,
        // The day is part of the key. Sentence 7 shown on two days gives two rows with two keys;
        // with the id alone both would share one track and light up together.
        getKey: ({ id, dateKey }) => `${dateKey}:${id}`,
        describeDate: ({ dateKey }) => dateKey,
        canRemove: false,
      }}
    />
  );
}

/** Sentences to hear again, one after the other. */
function DailySentenceLibraryScreen<Item extends DailyFollowReadingSentence>({
  library: { title, emptyTitle, emptyBody, buildQuery, getKey, describeDate, canRemove },
}: {
  library: DailySentenceLibrary<Item>;
}) {
  const asker = useAsker();
  const list = usePagedInfiniteQuery(buildQuery(asker));

  // Sentences without audio get no track but stay in the list, where the row disables their play
  // button. The tracks follow the order of the list and grow as more pages are loaded.
  const tracks = list.items
    .filter(({ audioPlaybackUrl }) => audioPlaybackUrl)
    .map((item) => ({
      id: getKey(item),
      kind: 'audio' as const,
      title: item.russianText,
      subtitle: item.chineseText,
      sourceUri: item.audioPlaybackUrl,
      sourceHash: item.sourceHash,
    }));
  const prepared = usePreparedPageAudioTracks(tracks, asker.accessToken);
  // The player receives the prepared tracks rather than the raw ones, and `list.refetch` as its
  // way to ask for the items again.
  const { activeTrack, isPlaying, isLoading, errorMessage, playTrack, pause } = useLearningPlayer(
    { tracks: prepared.tracks },
    list.refetch,
  );

  return (
    <View style={pageStyles.page}>
      <TopBar title={title} />
      <PageAudioResourceGate items={prepared.items} manager={prepared.manager}>
        <InfiniteFlatList
          {...list.listProps}
          keyExtractor={getKey}
          renderItem={({ item }) => {
            // One player state is spread over many rows: only the row whose key is the active
            // track's id gets the real flags and error, the others get false and null. Pressing a
            // row that is not active therefore starts its track, even while another one plays.
            const isActive = activeTrack?.id === getKey(item);
            return (
              <DailySentenceRow
                sentence={item}
                date={describeDate(item)}
                isPlaying={isActive && isPlaying}
                isLoading={isActive && isLoading}
                errorMessage={isActive ? errorMessage : null}
                canRemove={canRemove}
                onTogglePlayback={() => void (isActive && isPlaying ? pause() : playTrack(getKey(item)))}
              />
            );
          }}
          emptyTitle={emptyTitle}
          emptyBody={emptyBody}
          errorTitle="加载失败"
          errorBody="暂时无法读取每日跟读语句，请稍后重试。"
          noMoreText="已显示全部语句"
        />
      </PageAudioResourceGate>
    </View>
  );
}
