import BookMarked from 'lucide-react-native/icons/book-marked';
import Info from 'lucide-react-native/icons/info';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import Mic from 'lucide-react-native/icons/mic';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import Undo2 from 'lucide-react-native/icons/undo-2';
import UserPlus from 'lucide-react-native/icons/user-plus';
import { StyleSheet, View } from 'react-native';
import { useAppRouter } from '@/platform/router';
import { wechatCustomerService } from '@/platform/wechat/wechatCustomerService';
import { logoutAuth } from '@/session/authActions';
import { useAppDispatch } from '@/session/sessionStore';
import { colors, radii, shadows } from '@/ui/designTokens';
import { useAppToast } from '@/ui/layers/AppToast';
import { useSingleFlightGuard } from '@/ui/writes/useSingleFlight';
import { LogoutButton } from './LogoutButton';
import { MenuRow, type MenuEntryProps } from './MenuRow';

export function ProfileMenu({ isSignedIn }: { isSignedIn: boolean }) {
  const router = useAppRouter();
  const signOut = useSignOut();
  const openCustomerService = useCustomerService();
  const openAbout = () => router.push('/about');

  if (!isSignedIn) {
    return (
      <View style={styles.group}>
        <WechatCustomerServiceEntry divided onPress={openCustomerService} />
        <AboutEntry onPress={openAbout} />
      </View>
    );
  }
  return (
    <View style={styles.group}>
      <VocabNotebookEntry divided onPress={() => router.push('/my-vocab')} />
      <WrongQuestionCollectionEntry divided onPress={() => router.push('/question-wrong-list')} />
      <FollowReadingHistoryEntry divided onPress={() => router.push('/my-follow-reading')} />
      <WechatCustomerServiceEntry divided onPress={openCustomerService} />
      <InvitedUsersEntry divided onPress={() => router.push('/invited-users')} />
      <AccountSecurityEntry divided onPress={() => router.push('/account-security')} />
      <AboutEntry divided onPress={openAbout} />
      <LogoutButton onLogout={signOut} />
    </View>
  );
}

function useSignOut(): () => Promise<void> {
  const dispatch = useAppDispatch();
  const { showToast } = useAppToast();
  return async () => {
    const outcome = await dispatch(logoutAuth());
    // The phone could not delete what it keeps of the session.
    if (logoutAuth.rejected.match(outcome)) showToast('退出登录失败，请重试。', { tone: 'error' });
  };
}

/** Opens the conversation in WeChat, or the page with its QR code where WeChat can't. */
function useCustomerService(): () => void {
  const router = useAppRouter();
  const guard = useSingleFlightGuard();
  return () =>
    void guard.run(async () => {
      const { status } = await wechatCustomerService.open();
      if (status !== 'opened') router.push('/wechat-customer-service');
    });
}

function VocabNotebookEntry(entry: MenuEntryProps) {
  return <MenuRow glyph={BookMarked} label="我的生词本" {...entry} />;
}

function WrongQuestionCollectionEntry(entry: MenuEntryProps) {
  return <MenuRow glyph={Undo2} label="我的错题集" {...entry} />;
}

function FollowReadingHistoryEntry(entry: MenuEntryProps) {
  return <MenuRow glyph={Mic} label="我的跟读" {...entry} />;
}

function WechatCustomerServiceEntry(entry: MenuEntryProps) {
  return <MenuRow glyph={MessageCircle} label="微信客服" {...entry} />;
}

function InvitedUsersEntry(entry: MenuEntryProps) {
  return <MenuRow glyph={UserPlus} label="邀请用户" {...entry} />;
}

function AccountSecurityEntry(entry: MenuEntryProps) {
  return <MenuRow glyph={ShieldCheck} label="账号与安全" {...entry} />;
}

function AboutEntry(entry: MenuEntryProps) {
  return <MenuRow glyph={Info} label="关于沐澜语舍" {...entry} />;
}

const styles = StyleSheet.create({
  group: {
    overflow: 'hidden',
    backgroundColor: colors.foam,
    borderRadius: radii.sheet,
    ...shadows.card,
  },
});
