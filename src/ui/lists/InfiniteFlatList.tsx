import ArrowUp from 'lucide-react-native/icons/arrow-up';
import {
  type ReactElement,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import {
  ActivityIndicator,
  FlatList,
  type FlatListProps,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  StyleSheet,
  Text,
  View,
} from 'react-native';

import { colors, pressedLooks, spacing, typography } from '../designTokens';
import { IconButton } from '../IconButton';
import { ListPageSkeleton } from './ListPageSkeleton';
import { ListRefreshControl } from './ListRefreshControl';
import { ListStatusCard } from './ListStatusCard';
import { wideColumn } from '../pageStyles';
import { PageStatus } from '../status/PageStatus';
import { RetryButton } from '../status/RetryButton';
import { useServerSilence } from '../status/useServerSilence';

/** How near the end of the content may come, as a share of the list's height, before the next page is asked for. */
const END_REACHED_THRESHOLD = 0.55;

type InfiniteFlatListProps<Item> = Omit<
  FlatListProps<Item>,
  'data' | 'ListEmptyComponent' | 'ListFooterComponent' | 'onEndReached' | 'onRefresh' | 'refreshing'
> & {
  data: readonly Item[];
  hasNextPage?: boolean;
  /** The first load is running and nothing is shown yet. */
  isInitialLoading?: boolean;
  isFetchingNextPage?: boolean;
  /** The whole list is loading again. */
  isRefetching?: boolean;
  /** The last load failed, whichever it was. */
  isError?: boolean;
  onLoadMore?: () => unknown;
  /** Loads the list again; what it returns is awaited. Without it there is no pull to refresh. */
  onRefresh?: () => unknown;
  /** For the retry button when nothing could be loaded. */
  onRetry?: () => unknown;
  emptyTitle?: string;
  emptyBody?: string;
  emptyAction?: ReactNode;
  errorTitle?: string;
  errorBody?: string;
  /** Takes the place of the retry button. */
  errorAction?: ReactNode;
  nextPageErrorTitle?: string;
  nextPageErrorBody?: string;
  /** Read out while the first page loads. */
  loadingTitle?: string;
  loadingBody?: string;
  /** Takes the place of the skeleton. */
  initialLoadingComponent?: ReactElement;
  /** At the end of the list; an empty text shows nothing. */
  noMoreText?: string;
  /** Above the list; it does not scroll. */
  FixedHeaderComponent?: ReactNode;
  onListRef?: (list: FlatList<Item> | null) => void;
  /** The list jumps to its top whenever this changes: join the search and filter values here. */
  resetScrollKey?: string;
  showScrollTopButton?: boolean;
  /** How far down, in points, the button to the top appears. */
  scrollTopThreshold?: number;
};

/**
 * A list that grows as the learner scrolls, with its first load, its failures, its end and its refresh.
 * `usePagedInfiniteQuery` gives it its data and flags; any other source of the same flags serves too.
 */
export function InfiniteFlatList<Item>({
  data,
  hasNextPage = false,
  isInitialLoading = false,
  isFetchingNextPage = false,
  isRefetching = false,
  isError = false,
  onLoadMore,
  onRefresh,
  onRetry,
  emptyTitle,
  emptyBody,
  emptyAction,
  errorTitle,
  errorBody,
  errorAction,
  nextPageErrorTitle = '加载更多失败',
  nextPageErrorBody = '下拉刷新或点击重试后继续加载。',
  loadingTitle = '正在加载',
  loadingBody = '请稍候，正在加载内容。',
  initialLoadingComponent,
  noMoreText = '没有更多内容了',
  FixedHeaderComponent,
  contentContainerStyle,
  onScroll,
  onListRef,
  resetScrollKey,
  showScrollTopButton = true,
  scrollTopThreshold = 360,
  ...listProps
}: InfiniteFlatListProps<Item>) {
  const list = useRef<FlatList<Item>>(null);
  const [isRefreshing, setIsRefreshing] = useState(false);
  const [isFarDown, setIsFarDown] = useState(false);
  const serverSilence = useServerSilence();

  const isNextPageError = isError && data.length > 0;
  const isBusy = isFetchingNextPage || isRefetching || isInitialLoading;
  // What has failed is asked for again only by the learner.
  const canLoadMore = hasNextPage && !isBusy && !isNextPageError;
  const notePlace = useLoadMoreNearEnd(data.length, canLoadMore, onLoadMore);

  const reportList = useEffectEvent((present: FlatList<Item> | null) => onListRef?.(present));
  useLayoutEffect(() => {
    reportList(list.current);
    return () => reportList(null);
  }, []);

  useLayoutEffect(() => {
    list.current?.scrollToOffset({ offset: 0, animated: false });
  }, [resetScrollKey]);

  function handleScroll(event: NativeSyntheticEvent<NativeScrollEvent>) {
    onScroll?.(event);
    const { contentOffset, layoutMeasurement } = event.nativeEvent;
    // A browser lays out nothing under another page, and says that the list is at its top.
    if (layoutMeasurement.height === 0) return;
    const offsetY = contentOffset.y;
    notePlace({ offsetY });
    setIsFarDown(showScrollTopButton && offsetY > scrollTopThreshold);
  }

  function refresh() {
    if (isRefreshing) return;
    const showEnd = () => setIsRefreshing(false);
    setIsRefreshing(true);
    Promise.resolve(onRefresh?.()).then(showEnd, showEnd);
  }

  function renderEmptyList() {
    if (isInitialLoading && serverSilence) return <PageStatus {...serverSilence} />;
    if (isInitialLoading) {
      return (
        initialLoadingComponent ?? (
          <View style={styles.skeleton}>
            <ListPageSkeleton accessibilityLabel={`${loadingTitle}，${loadingBody}`} />
          </View>
        )
      );
    }
    if (isError) {
      const retry = onRetry && <RetryButton onPress={onRetry} />;
      return <PageStatus title={errorTitle} body={errorBody} action={errorAction ?? retry} />;
    }
    return <PageStatus title={emptyTitle} body={emptyBody} action={emptyAction} />;
  }

  function renderFooter() {
    if (data.length === 0) return null;
    if (isFetchingNextPage) {
      return (
        <View style={styles.footer}>
          <ActivityIndicator size="small" color={colors.greenQuiet} />
          <Text style={styles.footerText}>正在加载更多</Text>
        </View>
      );
    }
    if (isNextPageError) {
      // Without a further page it was the refresh that failed.
      const retry = hasNextPage ? onLoadMore : onRetry;
      return (
        <ListStatusCard
          title={nextPageErrorTitle}
          body={nextPageErrorBody}
          action={retry && <RetryButton onPress={retry} />}
        />
      );
    }
    if (hasNextPage || !noMoreText) return null;
    return (
      <View style={styles.footer}>
        <Text style={styles.footerText}>{noMoreText}</Text>
      </View>
    );
  }

  return (
    <View style={styles.frame}>
      {FixedHeaderComponent}
      {/* The list would also tell the height of what stands in its place while it is empty. */}
      <View
        style={styles.frame}
        onLayout={({ nativeEvent }) => notePlace({ height: nativeEvent.layout.height })}
      >
        <FlatList
          ref={list}
          data={data}
          // A usual page: with fewer rows drawn, their end would seem near at once.
          initialNumToRender={20}
          // Measured with 1,000 rows on a slowed browser: a larger window drops frames, a smaller one shows gaps.
          windowSize={7}
          updateCellsBatchingPeriod={30}
          showsVerticalScrollIndicator={false}
          scrollEventThrottle={16}
          // Above many lists stands a search field: a tap opens its row at once, a drag puts the keyboard away.
          keyboardShouldPersistTaps="handled"
          keyboardDismissMode="on-drag"
          {...listProps}
          contentContainerStyle={[
            styles.content,
            data.length === 0 && styles.emptyContent,
            contentContainerStyle,
          ]}
          ListEmptyComponent={renderEmptyList()}
          ListFooterComponent={renderFooter()}
          onScroll={handleScroll}
          onContentSizeChange={(width, height) => {
            listProps.onContentSizeChange?.(width, height);
            notePlace({ contentHeight: height, laidOutRows: data.length });
          }}
          refreshControl={
            onRefresh && (
              <ListRefreshControl
                refreshing={isRefreshing && !isFetchingNextPage}
                onRefresh={refresh}
                colors={[colors.greenQuiet]}
                tintColor={colors.greenQuiet}
              />
            )
          }
        />
        {isFarDown && showScrollTopButton && (
          <ScrollTopButton onPress={() => list.current?.scrollToOffset({ offset: 0, animated: true })} />
        )}
      </View>
    </View>
  );
}

/**
 * Asks for the next page when the end of the content is near. React Native's `onEndReached` tells of it too early,
 * while rows are still to be laid out, and only once, even if nothing could be loaded at that moment.
 */
function useLoadMoreNearEnd(rowCount: number, canLoadMore: boolean, onLoadMore?: () => unknown) {
  const place = useRef({ height: 0, contentHeight: 0, offsetY: 0, laidOutRows: 0 });
  /** With so many rows the end was near. Of rows that came since, nothing is known before they are laid out. */
  const [rowsNearEnd, setRowsNearEnd] = useState<number>();

  const mustLoadMore = canLoadMore && rowsNearEnd === rowCount;
  const loadMore = useEffectEvent(() => onLoadMore?.());
  useEffect(() => {
    if (mustLoadMore) loadMore();
  }, [mustLoadMore]);

  return function notePlace(changes: Partial<typeof place.current>) {
    // A browser lays out nothing under another page.
    if (changes.height === 0 || changes.contentHeight === 0) return;
    const { height, contentHeight, offsetY, laidOutRows } = Object.assign(place.current, changes);
    const isNearEnd = contentHeight - offsetY - height <= END_REACHED_THRESHOLD * height;
    setRowsNearEnd(isNearEnd ? laidOutRows : undefined);
  };
}

function ScrollTopButton({ onPress }: { onPress: () => void }) {
  return (
    <IconButton
      look="filled"
      size={48}
      glyph={ArrowUp}
      icon={{ size: 21 }}
      label="回到顶部"
      style={styles.scrollTop}
      pressedLook={pressedLooks.dimmed}
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1 },
  content: { ...wideColumn, paddingTop: spacing.page, paddingBottom: 120 },
  // Messages stand in its middle. Rows must not fill the list: their height tells whether a further page is wanted.
  emptyContent: { flexGrow: 1 },
  // Where the first row will be.
  skeleton: { paddingHorizontal: spacing.page },
  footer: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.group,
    minHeight: 40,
    marginVertical: 10,
  },
  footerText: { ...typography.meta, fontWeight: '500', color: colors.espressoSoft },
  scrollTop: {
    position: 'absolute',
    right: 18,
    bottom: 96,
    shadowColor: '#000',
    shadowOffset: { width: 0, height: 4 },
    shadowOpacity: 0.22,
    shadowRadius: 12,
    elevation: 4,
  },
});
