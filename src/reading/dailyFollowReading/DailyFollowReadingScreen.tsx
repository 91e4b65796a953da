import { useQuery } from '@tanstack/react-query';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import { View } from 'react-native';
import { AppButton } from '@/ui/AppButton';
import { colors } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { PageStatus } from '@/ui/PageStatus';
import { pageStyles } from '@/ui/pageStyles';
import { QueryContent } from '@/ui/QueryContent';
import { TopBar } from '@/ui/TopBar';
import { LibraryQuickActions } from '../library/LibraryQuickActions';
import { MobileDailyFollowReadingApiError } from './dailyFollowReadingApi';
import { buildDailySentencesQuery } from './dailyFollowReadingQueries';
import { DailySentences } from './DailySentences';

/** A few sentences a day, to hear and to read aloud. */
export function DailyFollowReadingScreen() {
  const today = useQuery(buildDailySentencesQuery());
  const reload = (
    <AppButton
      label="重新加载"
      size="compact"
      loading={today.isFetching}
      leftIcon={<Icon glyph={RefreshCw} size={17} color={colors.foam} />}
      onPress={() => void today.refetch()}
      style={{ alignSelf: 'flex-start' }}
    />
  );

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
        failure={(error) => ({ title: describeFailure(error), action: reload })}
      >
        {({ items }) =>
          items.length > 0 ? (
            <DailySentences items={items} onRefresh={today.refetch} />
          ) : (
            <PageStatus title="每日跟读加载失败。" action={reload} />
          )
        }
      </QueryContent>
    </View>
  );
}

function describeFailure(error: Error): string {
  const isPreparing =
    error instanceof MobileDailyFollowReadingApiError && error.code === 'daily-follow-reading-preparing';
  return isPreparing ? '今日内容正在生成语音，请稍后再来。' : error.message;
}
