import { infiniteQueryOptions, skipToken, useInfiniteQuery } from '@tanstack/react-query';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { View } from 'react-native';
import { readRouteText, useAppLocalSearchParams } from '@/platform/router';
import { showAlert } from '@/platform/showAlert';
import { type Asker, useAsker } from '@/session/asker';
import {
  clearFollowReadingHistory,
  deleteFollowReadingHistoryRecord,
  FOLLOW_READING_HISTORY_PAGE_SIZE,
  getFollowReadingHistoryPage,
  type FollowReadingHistoryCursor,
  type FollowReadingHistoryRecord,
} from '@/storage/followReadingHistory';
import { useAppToast } from '@/ui/layers/AppToast';
import { colors } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { getListProps } from '@/ui/lists/getListProps';
import { InfiniteFlatList } from '@/ui/lists/InfiniteFlatList';
import { pageStyles } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { FollowReadingRecordCard } from './FollowReadingRecordCard';
import { useFollowReadingPlayback } from './useFollowReadingPlayback';

const TEXTS = {
  all: {
    title: '我的跟读',
    emptyTitle: '还没有跟读记录',
    emptyBody: '完成一次跟读并成功上传后，录音会保存在这里。',
  },
  beginnerSentence: {
    title: '常用句子学习记录',
    emptyTitle: '还没有学习记录',
    emptyBody: '在常用句子中完成一次跟读后，录音会保存在这里。',
  },
};

/** What the learner has read aloud on this phone, to hear beside the speaker. */
export function MyFollowReadingScreen() {
  const { targetType } = useAppLocalSearchParams();
  const kind = readRouteText(targetType) === 'beginnerSentence' ? 'beginnerSentence' : 'all';
  const { title, emptyTitle, emptyBody } = TEXTS[kind];
  const asker = useAsker();
  const { showToast } = useAppToast();
  const recordings = useInfiniteQuery(buildRecordingsQuery(asker, kind));
  const records = recordings.data?.pages.flatMap(({ items }) => items) ?? [];
  const playback = useFollowReadingPlayback();
  const reload = () => recordings.refetch();

  async function remove({ userId, id }: FollowReadingHistoryRecord) {
    playback.stop(id);
    try {
      await deleteFollowReadingHistoryRecord({ userId, id });
    } catch {
      return showToast('暂时无法删除本地录音，请稍后重试。', { tone: 'error' });
    }
    await reload();
  }

  async function clear() {
    playback.stop();
    try {
      const { failedIds } = await clearFollowReadingHistory({ userId: asker.userId });
      if (failedIds.length > 0) {
        showToast(`仍有 ${failedIds.length} 条录音未能删除，请稍后重试。`, { tone: 'error' });
      }
    } catch {
      return showToast('暂时无法清空本地跟读记录，请稍后重试。', { tone: 'error' });
    }
    await reload();
  }

  return (
    <View style={pageStyles.page}>
      <TopBar
        title={title}
        actions={[
          {
            key: 'clear',
            label: '清空跟读记录',
            icon: <Icon glyph={Trash2} size={20} color={colors.danger} />,
            onPress: kind === 'all' && records.length > 0 ? () => confirmClearing(clear) : undefined,
          },
        ]}
      />
      <InfiniteFlatList
        {...getListProps(recordings)}
        data={records}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <FollowReadingRecordCard
            record={item}
            playback={playback}
            onDelete={() => confirmDeletion(() => remove(item))}
          />
        )}
        onRefresh={reload}
        onRetry={reload}
        emptyTitle={emptyTitle}
        emptyBody={emptyBody}
        errorTitle="历史加载失败"
        errorBody="暂时无法读取本地跟读记录，请重试。"
        noMoreText="已显示全部跟读记录"
      />
    </View>
  );
}

/** Read from the phone at each visit. Without a learner there is nothing to read yet. */
function buildRecordingsQuery({ userId, accessToken }: Asker, kind: keyof typeof TEXTS) {
  const targetType = kind === 'all' ? undefined : kind;
  return infiniteQueryOptions({
    queryKey: ['follow-reading-recordings', userId, kind],
    queryFn: accessToken
      ? ({ pageParam: cursor }) =>
          getFollowReadingHistoryPage({ userId, targetType, cursor, limit: FOLLOW_READING_HISTORY_PAGE_SIZE })
      : skipToken,
    initialPageParam: null as FollowReadingHistoryCursor | null,
    getNextPageParam: ({ nextCursor }) => nextCursor,
    networkMode: 'always',
    staleTime: 0,
    gcTime: 0,
    meta: { suppressGlobalError: true },
  });
}

function confirmDeletion(onConfirm: () => Promise<void>): void {
  showAlert('删除跟读记录？', '删除后将同时释放这条录音占用的本地空间。', [
    { text: '取消', style: 'cancel' },
    { text: '删除', style: 'destructive', onPress: () => void onConfirm() },
  ]);
}

function confirmClearing(onConfirm: () => Promise<void>): void {
  showAlert('清空全部跟读记录？', '只清空当前账号在本设备上的跟读记录，删除后无法恢复。', [
    { text: '取消', style: 'cancel' },
    { text: '全部清空', style: 'destructive', onPress: () => void onConfirm() },
  ]);
}
