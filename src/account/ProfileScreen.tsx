import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppFocusEffect } from '@/platform/router';
import { hydrateAuth } from '@/session/authActions';
import { useAppDispatch, useAppSelector } from '@/session/sessionStore';
import { colors, spacing, typography } from '@/ui/designTokens';
import { AccountCard } from './AccountCard';
import { pageStyles } from './pageStyles';
import { ProfileHeader } from './ProfileHeader';
import { ProfileMenu } from './ProfileMenu';
import { SignInCard } from './SignInCard';
import { useSignIn } from './useSignIn';

/** The learner's own tab, and the one place to sign in. Signing in or out changes it in place. */
export function ProfileScreen() {
  const { top } = useSafeAreaInsets();
  const { hydrated, user } = useAppSelector(({ auth }) => auth);
  const signIn = useSignIn();
  useSessionRefreshOnFocus();

  if (!hydrated) return <SessionRestoreNotice />;
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      style={pageStyles.page}
      contentContainerStyle={[pageStyles.content, { paddingTop: top + spacing.group }]}
    >
      <ProfileHeader />
      {user ? <AccountCard user={user} /> : <SignInCard signIn={signIn} />}
      <ProfileMenu isSignedIn={user !== null} />
    </ScrollView>
  );
}

function SessionRestoreNotice() {
  return (
    <View style={[pageStyles.page, styles.notice]}>
      <ActivityIndicator size="large" color={colors.greenQuiet} />
      <Text style={styles.noticeText}>正在读取登录状态</Text>
    </View>
  );
}

/** Another device may have renamed the learner, or ended the session. */
function useSessionRefreshOnFocus() {
  const dispatch = useAppDispatch();
  const accessToken = useAppSelector(({ auth }) => auth.accessToken);
  useAppFocusEffect(() => {
    if (accessToken) void dispatch(hydrateAuth({ silent: true }));
  });
}

const styles = StyleSheet.create({
  notice: { alignItems: 'center', justifyContent: 'center', gap: spacing.card },
  noticeText: { ...typography.body, color: colors.espressoSoft },
});
