import Check from 'lucide-react-native/icons/check';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import { ActivityIndicator, Image, Pressable, StyleSheet, Text, TextInput, View } from 'react-native';
import manor from '@assets/images/sign-in-manor.png';
import type { LegalDocumentSlug } from '@/contracts';
import { useAppRouter } from '@/platform/router';
import { colors, controlSizes, radii, shadows, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { Notice } from '@/ui/status/Notice';
import { SocialSignInButtons } from './SocialSignInButtons';
import type { SignIn } from './useSignIn';

export function SignInCard({ signIn }: { signIn: SignIn }) {
  return (
    <View style={styles.card}>
      <View style={styles.titleRow}>
        <Image source={manor} aria-hidden style={styles.manor} />
        <Icon glyph={ShieldCheck} size={24} color={colors.gold} />
        <Heading style={styles.title}>账号登录</Heading>
      </View>
      <View style={styles.form}>
        {signIn.errorText ? <Notice text={signIn.errorText} /> : null}
        <InvitationField signIn={signIn} />
        <TermsRow signIn={signIn} />
        <SocialSignInButtons signIn={signIn} />
      </View>
    </View>
  );
}

function InvitationField({ signIn }: { signIn: SignIn }) {
  return (
    <View style={styles.field}>
      <Text style={styles.label}>邀请码（选填）</Text>
      <View style={styles.inputFrame}>
        <TextInput
          aria-label="邀请码（选填）"
          autoCapitalize="none"
          autoComplete="off"
          autoCorrect={false}
          editable={!signIn.isCheckingCode}
          // Without pinyin, whose unfinished words would be tried as codes.
          keyboardType="ascii-capable"
          onChangeText={signIn.changeInvitationText}
          onSubmitEditing={signIn.submitInvitationText}
          placeholder="首次注册可填写邀请码"
          placeholderTextColor={colors.muted}
          returnKeyType="go"
          spellCheck={false}
          style={styles.input}
          value={signIn.invitationText}
        />
        {signIn.isCheckingCode && <ActivityIndicator size="small" color={colors.greenQuiet} />}
      </View>
      <Text style={styles.hint}>邀请码仅用于首次注册</Text>
    </View>
  );
}

function TermsRow({ signIn: { hasAgreed, toggleAgreement } }: { signIn: SignIn }) {
  return (
    <View style={styles.terms}>
      <Pressable
        role="checkbox"
        aria-label="同意隐私政策和用户协议"
        aria-checked={hasAgreed}
        onPress={toggleAgreement}
        style={styles.agreement}
      >
        <View style={[styles.box, hasAgreed && styles.tickedBox]}>
          {hasAgreed && <Icon glyph={Check} size={14} strokeWidth={3} color={colors.foam} />}
        </View>
        <Text style={styles.termsText}>我已阅读并同意</Text>
      </Pressable>
      <LegalDocumentLink label="隐私政策" slug="privacy-policy" />
      <Text style={styles.termsText}>和</Text>
      <LegalDocumentLink label="用户协议" slug="user-agreement" />
    </View>
  );
}

function LegalDocumentLink({ label, slug }: { label: string; slug: LegalDocumentSlug }) {
  const router = useAppRouter();
  return (
    <Pressable
      role="link"
      onPress={() => router.push({ pathname: '/legal-document', params: { slug } })}
      style={styles.link}
    >
      <Text style={styles.linkText}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { overflow: 'hidden', backgroundColor: colors.foam, borderRadius: radii.sheet, ...shadows.card },
  titleRow: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    minHeight: 104,
    paddingHorizontal: spacing.section,
    backgroundColor: colors.greenHouse,
  },
  manor: { position: 'absolute', right: 0, bottom: 0, width: 216, height: 101 },
  title: { ...typography.pageTitle, color: colors.foam, fontWeight: 'bold' },
  form: { gap: spacing.page, padding: spacing.section },
  field: { gap: 6 },
  label: { ...typography.label, color: colors.greenHouse, fontWeight: '600' },
  inputFrame: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 48,
    paddingHorizontal: 14,
    backgroundColor: colors.neutralCool,
    borderColor: colors.clayLine,
    borderRadius: radii.control,
    borderWidth: 1,
  },
  input: { flex: 1, minWidth: 0, paddingVertical: 10, color: colors.espresso, fontSize: 16 },
  hint: { ...typography.meta, color: colors.espressoSoft },
  terms: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  agreement: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    minHeight: controlSizes.primary,
  },
  box: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 20,
    height: 20,
    borderColor: colors.greenQuiet,
    borderRadius: 6,
    borderWidth: 1.5,
  },
  tickedBox: { backgroundColor: colors.greenQuiet },
  termsText: { ...typography.label, color: colors.espressoSoft },
  link: { justifyContent: 'center', minHeight: controlSizes.primary, paddingHorizontal: 2 },
  linkText: { ...typography.label, color: colors.greenQuiet, fontWeight: '600' },
});
