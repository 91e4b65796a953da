import MessageCircleMore from 'lucide-react-native/icons/message-circle-more';
import type { ReactNode } from 'react';
import { ActivityIndicator, Image, Pressable, StyleSheet, Text, View } from 'react-native';
import appleLogo from '@assets/images/apple-sign-in-logo-white.png';
import { getOperatingSystem } from '@/platform/operatingSystem';
import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { getSocialLoginVisibility } from './socialSignIn';
import type { SignIn } from './useSignIn';

const WECHAT_GREEN = '#07C160';

export function SocialSignInButtons({ signIn }: { signIn: SignIn }) {
  const offered = getSocialLoginVisibility(getOperatingSystem(), signIn.isWechatAvailable);
  if (!offered.wechat && !offered.apple) {
    return <Text style={styles.guestHint}>Web 端可继续以游客身份使用。</Text>;
  }
  return (
    <View style={styles.methods}>
      <View style={styles.divider}>
        <View style={styles.line} />
        <Text style={styles.dividerText}>选择登录方式</Text>
        <View style={styles.line} />
      </View>
      <View style={styles.buttons}>
        {offered.wechat && (
          <SocialButton
            label="微信快捷登录"
            caption="微信登录"
            color={WECHAT_GREEN}
            isPending={signIn.isAskingWechat}
            disabled={signIn.isBusy}
            onPress={signIn.startWechatLogin}
          >
            <Icon glyph={MessageCircleMore} size={28} color={colors.foam} />
          </SocialButton>
        )}
        {offered.apple && (
          <SocialButton
            label="Apple 快捷登录"
            caption="AppleID登录"
            color="#000"
            isPending={signIn.isAskingApple}
            disabled={signIn.isBusy}
            onPress={signIn.startAppleLogin}
          >
            <Image source={appleLogo} style={styles.appleLogo} />
          </SocialButton>
        )}
      </View>
    </View>
  );
}

type SocialButtonProps = {
  /** Read out in place of the caption. */
  label: string;
  caption: string;
  color: string;
  isPending: boolean;
  disabled: boolean;
  onPress: () => void;
  children: ReactNode;
};

function SocialButton({ label, caption, color, isPending, disabled, onPress, children }: SocialButtonProps) {
  return (
    <View style={[styles.method, disabled && styles.faded]}>
      <Pressable
        role="button"
        aria-label={label}
        aria-busy={isPending}
        disabled={disabled}
        onPress={onPress}
        style={({ pressed }) => [styles.button, { backgroundColor: color }, pressed && styles.pressed]}
      >
        {isPending ? <ActivityIndicator size="small" color={colors.foam} /> : children}
      </Pressable>
      <Text aria-hidden style={styles.caption}>
        {caption}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  guestHint: { ...typography.meta, color: colors.espressoSoft, textAlign: 'center' },
  methods: { gap: spacing.page },
  divider: { flexDirection: 'row', alignItems: 'center', gap: spacing.card },
  line: { flex: 1, height: StyleSheet.hairlineWidth, backgroundColor: colors.clayLine },
  dividerText: { ...typography.meta, color: colors.espressoSoft },
  buttons: { flexDirection: 'row', justifyContent: 'center', gap: 40 },
  method: { alignItems: 'center', gap: spacing.group },
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 54,
    height: 54,
    borderRadius: radii.full,
  },
  pressed: pressedLooks.dimmed,
  faded: { opacity: 0.5 },
  appleLogo: { width: 26, height: 26 },
  caption: { ...typography.meta, color: colors.espressoSoft },
});
