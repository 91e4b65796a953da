import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { InfiniteFlatList } from '@/ui/lists/InfiniteFlatList';
import { pageStyles } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { usePagedInfiniteQuery } from '@/ui/lists/usePagedInfiniteQuery';
import { buildAnnouncementsQuery } from './announcementQueries';
import type { AnnouncementListItem } from './announcementsApi';
import { formatAnnouncementDate } from './formatAnnouncementDate';

export function AnnouncementsScreen() {
  const router = useAppRouter();
  const announcements = usePagedInfiniteQuery(buildAnnouncementsQuery(useAsker()));

  return (
    <View style={pageStyles.page}>
      <TopBar title="公告" />
      <InfiniteFlatList
        {...announcements.listProps}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <AnnouncementRow
            item={item}
            onPress={() => router.push({ pathname: '/announcement-detail', params: { id: item.id } })}
          />
        )}
        loadingTitle="正在加载公告"
        loadingBody="请稍候，正在读取公告。"
        emptyTitle="暂无公告"
        emptyBody="暂时没有可查看的公告。"
        errorTitle="公告加载失败"
        errorBody="请确认网络可用后重试。"
        noMoreText="已经到底了"
      />
    </View>
  );
}

function AnnouncementRow({ item, onPress }: { item: AnnouncementListItem; onPress: () => void }) {
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={({ pressed }) => [pageStyles.row, pressed && styles.pressed]}
    >
      <View style={styles.texts}>
        <View style={styles.titleLine}>
          {!item.read && <View role="img" aria-label="未读" style={styles.unreadDot} />}
          <Text numberOfLines={1} style={styles.title}>
            {item.title}
          </Text>
        </View>
        {item.summary ? (
          <Text numberOfLines={1} style={styles.summary}>
            {item.summary}
          </Text>
        ) : null}
        <Text style={styles.date}>{formatAnnouncementDate(item.publishedAt, 'short')}</Text>
      </View>
      <Icon glyph={ChevronRight} size={18} color={colors.espressoSoft} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  pressed: pressedLooks.tinted,
  texts: { flex: 1, gap: spacing.inline },
  titleLine: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
  unreadDot: { width: 8, height: 8, borderRadius: radii.full, backgroundColor: colors.danger },
  title: { ...typography.cardTitle, flexShrink: 1, fontWeight: '600', color: colors.greenHouse },
  summary: { ...typography.label, color: colors.espressoSoft },
  date: { ...typography.micro, color: colors.espressoSoft },
});
