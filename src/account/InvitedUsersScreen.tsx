import { infiniteQueryOptions, skipToken, useInfiniteQuery } from '@tanstack/react-query';
import Copy from 'lucide-react-native/icons/copy';
import UserRound from 'lucide-react-native/icons/user-round';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { setClipboardString } from '@/platform/clipboard';
import { useAppRouter } from '@/platform/router';
import { fetchInvitedUsers } from '@/session/authApi';
import type { InvitedUser } from '@/session/authRecords';
import { type Asker, useAsker } from '@/session/asker';
import { useAppSelector } from '@/session/sessionStore';
import { AppButton } from '@/ui/AppButton';
import { useAppToast } from '@/ui/layers/AppToast';
import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { getListProps } from '@/ui/lists/getListProps';
import { InfiniteFlatList } from '@/ui/lists/InfiniteFlatList';
import { pageStyles } from '@/ui/pageStyles';
import { StaticSelectableText } from '@/ui/text/StaticSelectableText';
import { TopBar } from '@/ui/TopBar';
import { accountQueryKeys } from './accountQueryKeys';
import {
  copyInvitationCode,
  createInvitedUsersListModel,
  formatInvitedUserRegistrationDate,
  invitedUserDisplayName,
} from './invitedUsers';

const INVITED_USERS_PAGE_LIMIT = 20;

export function InvitedUsersScreen() {
  const router = useAppRouter();
  const asker = useAsker();
  const user = useAppSelector(({ auth }) => auth.user);
  const invitations = useInfiniteQuery(buildInvitedUsersQuery(asker));
  const { items, isSignInNeeded, ...list } = createInvitedUsersListModel({
    pages: invitations.data?.pages ?? [],
    isPending: invitations.isPending,
    error: invitations.error,
    isGuest: asker.accessToken === null,
  });
  const signIn = isSignInNeeded && <AppButton label="去登录" onPress={() => router.push('/profile')} />;

  return (
    <View style={pageStyles.page}>
      <TopBar title="邀请用户" />
      <InfiniteFlatList
        {...getListProps(invitations)}
        {...list}
        emptyAction={signIn}
        errorAction={signIn || undefined}
        data={items}
        keyExtractor={({ businessUserId }) => businessUserId}
        renderItem={({ item }) => <InvitedUserRow user={item} />}
        ListHeaderComponent={user && <InvitationCard code={user.businessUserId} />}
        // A guest has nothing to ask for.
        onRefresh={user ? () => invitations.refetch() : undefined}
        noMoreText="已显示全部邀请用户"
        showScrollTopButton={false}
      />
    </View>
  );
}

function buildInvitedUsersQuery({ userId, accessToken }: Asker) {
  return infiniteQueryOptions({
    queryKey: accountQueryKeys.invitedUsers(userId),
    queryFn: accessToken
      ? ({ pageParam: cursor, signal }) =>
          fetchInvitedUsers(accessToken, { cursor, limit: INVITED_USERS_PAGE_LIMIT }, signal)
      : skipToken,
    initialPageParam: undefined as string | undefined,
    getNextPageParam: ({ nextCursor }) => nextCursor,
    meta: { suppressGlobalError: true },
  });
}

/** The learner's public number is the invitation code. */
function InvitationCard({ code }: { code: string }) {
  const { showToast } = useAppToast();
  return (
    <View style={styles.invitation}>
      <Text style={styles.invitationTitle}>我的邀请码</Text>
      <View style={styles.codeRow}>
        <StaticSelectableText text={code} style={styles.code} />
        <Pressable
          role="button"
          aria-label="复制邀请码"
          onPress={() => void copyInvitationCode(code, setClipboardString, showToast)}
          style={({ pressed }) => [styles.copy, pressed && styles.pressed]}
        >
          <Icon glyph={Copy} size={16} color={colors.greenHouse} />
          <Text style={styles.copyText}>复制</Text>
        </Pressable>
      </View>
      <Text style={styles.invitationHint}>朋友注册时填写此邀请码，成功后会显示在下方列表。</Text>
    </View>
  );
}

function InvitedUserRow({ user: { displayName, businessUserId, createdAt } }: { user: InvitedUser }) {
  return (
    <View style={pageStyles.row}>
      <View style={styles.avatar}>
        <Icon glyph={UserRound} size={20} color={colors.greenQuiet} />
      </View>
      <View style={styles.fill}>
        <Text numberOfLines={1} style={styles.name}>
          {invitedUserDisplayName(displayName)}
        </Text>
        <Text numberOfLines={1} style={styles.detail}>
          居民编号 {businessUserId}
        </Text>
      </View>
      <View style={styles.registration}>
        <Text style={styles.detail}>注册日期</Text>
        <Text style={styles.date}>{formatInvitedUserRegistrationDate(createdAt)}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1, minWidth: 0 },
  invitation: {
    gap: spacing.group,
    marginHorizontal: spacing.page,
    marginBottom: spacing.page,
    padding: spacing.page,
    backgroundColor: colors.greenHouse,
    borderRadius: radii.sheet,
  },
  invitationTitle: { ...typography.label, color: colors.whiteSoft, fontWeight: '600' },
  // A long code, or a large one, takes a line of its own, or several.
  codeRow: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.card },
  code: {
    flexGrow: 1,
    maxWidth: '100%',
    color: colors.foam,
    fontSize: 30,
    fontWeight: 'bold',
    letterSpacing: 1,
    lineHeight: 40,
  },
  copy: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: controlSizes.primary,
    paddingHorizontal: 14,
    backgroundColor: colors.gold,
    borderRadius: radii.control,
  },
  copyText: { ...typography.body, color: colors.greenHouse, fontWeight: '600' },
  pressed: pressedLooks.faded,
  invitationHint: { ...typography.meta, color: colors.whiteSoft },
  avatar: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 40,
    height: 40,
    backgroundColor: colors.greenMist,
    borderRadius: radii.full,
  },
  name: { ...typography.cardTitle, color: colors.greenHouse, fontWeight: '600' },
  detail: { ...typography.meta, color: colors.espressoSoft },
  registration: { alignItems: 'flex-end' },
  date: { ...typography.label, color: colors.espresso, fontVariant: ['tabular-nums'] },
});
