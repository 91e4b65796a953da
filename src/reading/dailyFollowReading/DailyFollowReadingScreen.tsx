/*
 * Loads today's sentences with one query and hands them to `DailySentences`, under a top bar that
 * stays in place whatever the query's state. `QueryContent` gets the texts for waiting and
 * failure. An answer without sentences is shown as a failed load too, and its button runs the same
 * query again.
 */
import { useQuery } from '@tanstack/react-query';
import { View } from 'react-native';
import { PageStatus } from '@/ui/status/PageStatus';
import { pageStyles } from '@/ui/pageStyles';
import { QueryContent } from '@/ui/status/QueryContent';
import { RetryButton } from '@/ui/status/RetryButton';
import { TopBar } from '@/ui/TopBar';
import { LibraryQuickActions } from '../library/LibraryQuickActions';
import { MobileDailyFollowReadingApiError } from './dailyFollowReadingApi';
import { buildDailySentencesQuery } from './dailyFollowReadingQueries';
import { DailySentences } from './DailySentences';

const RELOAD = '重新加载';

/** A few sentences a day, to hear and to read aloud. */
export function DailyFollowReadingScreen() {
  const today = useQuery(buildDailySentencesQuery());

  return (
    <View style={pageStyles.page}>
      <TopBar
        title="每日跟读"
        rightAccessory={
          <LibraryQuickActions
            title="每日跟读"
            favoritesPath="/daily-follow-reading-favorites"
            historyPath="/daily-follow-reading-history"
          />
        }
      />
      <QueryContent
        query={today}
        waiting={{ title: '正在准备今日内容…' }}
        failure={(error) => ({ title: describeFailure(error), retryLabel: RELOAD })}
      >
        {({ items }) =>
          items.length > 0 ? (
            <DailySentences items={items} onRefresh={today.refetch} />
          ) : (
            <PageStatus
              title="每日跟读加载失败。"
              action={<RetryButton label={RELOAD} isBusy={today.isFetching} onPress={today.refetch} />}
            />
          )
        }
      </QueryContent>
    </View>
  );
}

/**
 * The `instanceof` test comes first because `code` is compared for this feature's own error class
 * alone. Audio that is still being generated gets a text that asks for patience; other errors show
 * the message they carry.
 */
function describeFailure(error: Error): string {
  const isPreparing =
    error instanceof MobileDailyFollowReadingApiError && error.code === 'daily-follow-reading-preparing';
  return isPreparing ? '今日内容正在生成语音，请稍后再来。' : error.message;
}
