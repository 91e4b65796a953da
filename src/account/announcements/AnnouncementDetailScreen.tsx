import { useQuery, useQueryClient } from '@tanstack/react-query';
import LockKeyhole from 'lucide-react-native/icons/lock-keyhole';
import LogIn from 'lucide-react-native/icons/log-in';
import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useAppLocalSearchParams, useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { AppButton } from '@/ui/AppButton';
import { colors, radii, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { pageStyles } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { AnnouncementMarkdownRenderer } from './AnnouncementMarkdownRenderer';
import { buildAnnouncementDetailQuery, refreshAnnouncementReadMarks } from './announcementQueries';
import { type AnnouncementDetail, MobileAnnouncementApiError } from './announcementsApi';
import { DocumentCard } from '../DocumentCard';
import { formatAnnouncementDate } from './formatAnnouncementDate';
import { PageLoadingNotice, PageNotice, PageNoticeText } from '../PageNotice';

export function AnnouncementDetailScreen() {
  const { id } = useAppLocalSearchParams();
  const router = useAppRouter();
  const detail = useQuery(buildAnnouncementDetailQuery(typeof id === 'string' ? id : '', useAsker()));
  useReadMarkRefresh(detail.isSuccess);

  return (
    <View style={pageStyles.page}>
      <TopBar title="公告详情" />
      {detail.isPending && detail.fetchStatus !== 'idle' && <PageLoadingNotice text="正在加载公告" />}
      {detail.isError && (
        <PermissionState
          error={detail.error}
          onLogin={() => router.push('/profile')}
          onRetry={() => void detail.refetch()}
        />
      )}
      {detail.data && <AnnouncementCard announcement={detail.data} />}
    </View>
  );
}

/** The server takes the request for the text as reading it, so the list and the bell have to look again. */
function useReadMarkRefresh(isRead: boolean) {
  const queryClient = useQueryClient();
  useEffect(() => {
    if (isRead) refreshAnnouncementReadMarks(queryClient);
  }, [isRead, queryClient]);
}

function AnnouncementCard({ announcement }: { announcement: AnnouncementDetail }) {
  return (
    <DocumentCard>
      <Text role="heading" selectable style={styles.title}>
        {announcement.title}
      </Text>
      <Text style={styles.date}>{formatAnnouncementDate(announcement.publishedAt, 'full')}</Text>
      <AnnouncementMarkdownRenderer markdown={announcement.markdownRendered} />
    </DocumentCard>
  );
}

type PermissionStateProps = { error: Error; onLogin: () => void; onRetry: () => void };

function PermissionState({ error, onLogin, onRetry }: PermissionStateProps) {
  const needsLogin =
    error instanceof MobileAnnouncementApiError && (error.code === 'login_required' || error.status === 401);
  return (
    <PageNotice>
      <View style={styles.noticeIcon}>
        <Icon glyph={needsLogin ? LogIn : LockKeyhole} size={26} color={colors.greenQuiet} />
      </View>
      <Text style={styles.noticeTitle}>{needsLogin ? '登录后查看' : '公告加载失败'}</Text>
      <PageNoticeText text={needsLogin ? '这条公告需要登录账号。' : '请检查网络后重试。'} />
      <AppButton label={needsLogin ? '去登录' : '重试'} onPress={needsLogin ? onLogin : onRetry} />
    </PageNotice>
  );
}

const styles = StyleSheet.create({
  title: { ...typography.pageTitle, color: colors.greenHouse, fontWeight: 'bold' },
  date: { ...typography.meta, color: colors.espressoSoft },
  noticeIcon: {
    width: 56,
    height: 56,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radii.full,
    backgroundColor: colors.greenMist,
  },
  noticeTitle: { ...typography.sectionTitle, color: colors.greenHouse, fontWeight: 'bold' },
});
