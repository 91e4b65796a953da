import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppSelector } from '@/session/sessionStore';
import { useSessionRefreshOnFocus } from '@/session/useSessionRefreshOnFocus';
import { spacing } from '@/ui/designTokens';
import { FieldScrollView } from '@/ui/layers/KeyboardRoom';
import { PageStatus } from '@/ui/status/PageStatus';
import { pageStyles } from '@/ui/pageStyles';
import { AccountCard } from './AccountCard';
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

  if (!hydrated) {
    return (
      <View style={pageStyles.page}>
        <PageStatus isLoading title="正在读取登录状态" />
      </View>
    );
  }
  return (
    <View style={pageStyles.page}>
      <FieldScrollView
        contentContainerStyle={[pageStyles.form, pageStyles.tabContent, { paddingTop: top + spacing.group }]}
      >
        <ProfileHeader />
        {user ? <AccountCard user={user} /> : <SignInCard signIn={signIn} />}
        <ProfileMenu isSignedIn={user !== null} />
      </FieldScrollView>
    </View>
  );
}
