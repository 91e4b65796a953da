import { useQuery, useQueryClient } from '@tanstack/react-query';
import LockKeyhole from 'lucide-react-native/icons/lock-keyhole';
import LogIn from 'lucide-react-native/icons/log-in';
import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useAppLocalSearchParams, useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { AppButton } from '@/ui/AppButton';
import { colors, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { pageStyles } from '@/ui/pageStyles';
import { QueryContent } from '@/ui/status/QueryContent';
import { TopBar } from '@/ui/TopBar';
import { AnnouncementMarkdownRenderer } from './AnnouncementMarkdownRenderer';
import { buildAnnouncementDetailQuery, refreshAnnouncementReadMarks } from './announcementQueries';
import { type AnnouncementDetail, MobileAnnouncementApiError } from './announcementsApi';
import { DocumentCard } from '../DocumentCard';
import { formatAnnouncementDate } from './formatAnnouncementDate';

export function AnnouncementDetailScreen() {
  const params = useAppLocalSearchParams();
  const id = typeof params.id === 'string' ? params.id : '';
  const router = useAppRouter();
  const detail = useQuery(buildAnnouncementDetailQuery(id, useAsker()));
  useReadMarkRefresh(detail.isSuccess);

  return (
    <View style={pageStyles.page}>
      <TopBar title="公告详情" />
      {id !== '' && (
        <QueryContent
          query={detail}
          waiting={{ title: '正在加载公告' }}
          failure={(error) =>
            needsLogin(error)
              ? {
                  icon: LogIn,
                  title: '登录后查看',
                  body: '这条公告需要登录账号。',
                  action: <AppButton label="去登录" onPress={() => router.push('/profile')} />,
                }
              : { icon: LockKeyhole, title: '公告加载失败', body: '请检查网络后重试。' }
          }
        >
          {(announcement) => <AnnouncementCard announcement={announcement} />}
        </QueryContent>
      )}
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
      <Heading selectable style={styles.title}>
        {announcement.title}
      </Heading>
      <Text style={styles.date}>{formatAnnouncementDate(announcement.publishedAt, 'full')}</Text>
      <AnnouncementMarkdownRenderer markdown={announcement.markdownRendered} />
    </DocumentCard>
  );
}

function needsLogin(error: Error): boolean {
  return (
    error instanceof MobileAnnouncementApiError && (error.code === 'login_required' || error.status === 401)
  );
}

const styles = StyleSheet.create({
  title: { ...typography.pageTitle, color: colors.greenHouse, fontWeight: 'bold' },
  date: { ...typography.meta, color: colors.espressoSoft },
});
