import { useQuery } from '@tanstack/react-query';
import Bell from 'lucide-react-native/icons/bell';
import { StyleSheet, View } from 'react-native';
import { useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { useAppSelector } from '@/session/sessionStore';
import { colors, radii, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { IconButton } from '@/ui/IconButton';
import { buildAnnouncementUnreadQuery } from './announcements/announcementQueries';

export function ProfileHeader() {
  const router = useAppRouter();
  const hasUnread = useHasUnreadAnnouncements();
  return (
    <View style={styles.row}>
      <Heading level={1} style={styles.title}>
        我的
      </Heading>
      <View>
        <IconButton
          glyph={Bell}
          icon={{ size: 21 }}
          label={hasUnread ? '公告列表，有未读公告' : '公告列表'}
          style={styles.bell}
          onPress={() => router.push('/announcements')}
        />
        {hasUnread && <View style={styles.dot} />}
      </View>
    </View>
  );
}

function useHasUnreadAnnouncements(): boolean {
  const isSignedIn = useAppSelector(({ auth }) => auth.user !== null && auth.accessToken !== null);
  const { data } = useQuery({ ...buildAnnouncementUnreadQuery(useAsker()), enabled: isSignedIn });
  return isSignedIn && data?.hasUnread === true;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { ...typography.pageTitle, color: colors.greenHouse, fontWeight: 'bold' },
  bell: { backgroundColor: colors.foam },
  dot: {
    position: 'absolute',
    top: 10,
    right: 11,
    width: 10,
    height: 10,
    backgroundColor: colors.danger,
    borderColor: colors.foam,
    borderRadius: radii.full,
    borderWidth: 1.5,
    pointerEvents: 'none',
  },
});
