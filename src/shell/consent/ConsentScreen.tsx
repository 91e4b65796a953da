import { useState } from 'react';
import { ActivityIndicator, Image, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import appIcon from '@assets/images/app-icon.png';
import {
  lockPrivacyNetworkForSession,
  unlockPrivacyNetworkForSession,
} from '@/platform/network/privacyNetwork';
import type { BundledLegalDocumentSlug } from '@/shell/legalDocuments';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { narrowColumn, pageStyles } from '@/ui/pageStyles';
import { LegalDocumentModal } from './LegalDocumentModal';
import { LegalLink } from './LegalLink';
import { acceptPrivacyConsent } from './privacyConsent';

const documentLinks: { label: string; slug: BundledLegalDocumentSlug }[] = [
  { label: '隐私政策', slug: 'privacy-policy' },
  { label: '用户协议', slug: 'user-agreement' },
  { label: '个人信息收集清单', slug: 'personal-information' },
  { label: '权限与第三方 SDK 清单', slug: 'permissions-and-sdks' },
];

export function ConsentScreen({ onConsented }: { onConsented: () => void }) {
  const insets = useSafeAreaInsets();
  const [openSlug, setOpenSlug] = useState<BundledLegalDocumentSlug | null>(null);
  const [isSaving, setIsSaving] = useState(false);
  const [hasDeclined, setHasDeclined] = useState(false);
  const [errorMessage, setErrorMessage] = useState<string | null>(null);

  const agree = async () => {
    if (isSaving) return;
    setIsSaving(true);
    setErrorMessage(null);
    try {
      await acceptPrivacyConsent();
      unlockPrivacyNetworkForSession();
      onConsented();
    } catch {
      lockPrivacyNetworkForSession();
      setErrorMessage('同意状态保存失败，请重试。未保存成功前不会连接网络。');
    }
    setIsSaving(false);
  };

  const decline = () => {
    lockPrivacyNetworkForSession();
    setHasDeclined(true);
    setErrorMessage(null);
  };

  return (
    <View style={pageStyles.page}>
      <ScrollView
        contentContainerStyle={[
          styles.content,
          { paddingTop: insets.top + spacing.page, paddingBottom: insets.bottom + spacing.page },
        ]}
      >
        <Image source={appIcon} style={styles.icon} resizeMode="contain" aria-label="沐澜语舍 Logo" />
        <Heading level={1} style={styles.title}>
          欢迎使用沐澜语舍
        </Heading>
        <Text style={styles.introduction}>
          在使用前，请阅读并同意隐私政策和用户协议。未经同意，App 不会进入主界面、连接网络或初始化第三方服务。
        </Text>

        <View style={styles.documents}>
          {documentLinks.map(({ label, slug }, place) => (
            <View key={slug} style={place > 0 && styles.divided}>
              <LegalLink label={label} onPress={() => setOpenSlug(slug)} />
            </View>
          ))}
        </View>

        <Text style={styles.notice}>
          麦克风、摄像头和相册仅在你主动使用对应功能时调用；录音文件只保存在 App
          私有沙箱/缓存。我们不读取通讯录、短信、通话记录、精确位置、SSID、BSSID 或设备硬件标识。
        </Text>
        {hasDeclined && (
          <Text role="alert" style={styles.notice}>
            你已选择暂不同意。仍可离线查看以上协议，只有同意后才能使用 App。
          </Text>
        )}
        {errorMessage && (
          <Text role="alert" style={[styles.notice, styles.error]}>
            {errorMessage}
          </Text>
        )}

        <Pressable
          role="button"
          aria-label="同意隐私政策和用户协议并继续"
          aria-busy={isSaving}
          disabled={isSaving}
          onPress={agree}
          style={({ pressed }) => [styles.agree, pressed && styles.pressed, isSaving && styles.saving]}
        >
          {isSaving ? (
            <ActivityIndicator color={colors.foam} />
          ) : (
            <Text style={styles.agreeLabel}>同意并继续</Text>
          )}
        </Pressable>
        <Pressable
          role="button"
          disabled={isSaving}
          onPress={decline}
          style={({ pressed }) => [styles.decline, pressed && styles.pressed]}
        >
          <Text style={styles.declineLabel}>暂不同意</Text>
        </Pressable>
      </ScrollView>
      <LegalDocumentModal slug={openSlug} onClose={() => setOpenSlug(null)} />
    </View>
  );
}

const styles = StyleSheet.create({
  content: {
    ...narrowColumn,
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.card,
    paddingHorizontal: spacing.page,
  },
  icon: { width: 64, height: 64, borderRadius: 18, borderWidth: 1, borderColor: colors.clayLine },
  title: { ...typography.pageTitle, fontWeight: 'bold', color: colors.espresso, textAlign: 'center' },
  introduction: { ...typography.body, color: colors.espressoSoft, textAlign: 'center' },
  documents: {
    alignSelf: 'stretch',
    overflow: 'hidden',
    backgroundColor: colors.foam,
    borderWidth: 1,
    borderColor: colors.clayLine,
    borderRadius: radii.card,
  },
  divided: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.clayLine },
  notice: { ...typography.meta, color: colors.espressoSoft, textAlign: 'center' },
  error: { color: colors.danger },
  agree: {
    alignSelf: 'stretch',
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.greenQuiet,
    borderRadius: radii.card,
  },
  agreeLabel: { ...typography.body, fontWeight: 'bold', color: colors.foam },
  saving: { opacity: 0.6 },
  decline: { alignSelf: 'stretch', minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  declineLabel: { ...typography.body, fontWeight: '600', color: colors.espressoSoft },
  pressed: { opacity: 0.88 },
});
