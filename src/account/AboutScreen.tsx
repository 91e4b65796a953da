import Constants from 'expo-constants';
import type { LucideIcon } from 'lucide-react-native';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import FileText from 'lucide-react-native/icons/file-text';
import Mail from 'lucide-react-native/icons/mail';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import { Image, Linking, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import appIcon from '@assets/images/app-icon.png';
import type { LegalDocumentSlug } from '@/contracts';
import { useAppRouter } from '@/platform/router';
import { colors, pressedLooks, radii, shadows, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { pageStyles } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { ABOUT_CONTACT_EMAIL, formatVersionLine, PUBLISHER_NAME } from './aboutTexts';

const LEGAL_DOCUMENTS: { slug: LegalDocumentSlug; glyph: LucideIcon; label: string; value: string }[] = [
  { slug: 'privacy-policy', glyph: ShieldCheck, label: '隐私政策', value: '账号与学习数据保护' },
  {
    slug: 'personal-information-list',
    glyph: FileText,
    label: '个人信息收集清单',
    value: '查看个人信息收集范围与用途',
  },
  {
    slug: 'third-party-sdk-list',
    glyph: ShieldCheck,
    label: '权限与第三方 SDK 清单',
    value: '查看系统权限和第三方服务',
  },
  {
    slug: 'children-privacy',
    glyph: ShieldCheck,
    label: '儿童个人信息保护规则',
    value: '未成年人个人信息保护说明',
  },
  {
    slug: 'account-deletion',
    glyph: FileText,
    label: '账号注销与个人信息删除说明',
    value: '查看账号注销路径和处理规则',
  },
];

export function AboutScreen() {
  const router = useAppRouter();
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={pageStyles.page}>
      <TopBar title="关于" />
      <ScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[pageStyles.form, { paddingBottom: bottom + spacing.major }]}
      >
        <ProductCard />
        <View style={styles.rows}>
          {LEGAL_DOCUMENTS.map(({ slug, ...row }) => (
            <AboutRow
              key={slug}
              {...row}
              onPress={() => router.push({ pathname: '/legal-document', params: { slug } })}
            />
          ))}
          <AboutRow
            glyph={Mail}
            label="联系我们"
            value={ABOUT_CONTACT_EMAIL}
            hasChevron={false}
            onPress={writeMail}
          />
        </View>
        <Publisher />
      </ScrollView>
    </View>
  );
}

function writeMail() {
  // Without an application for mail nothing happens: the address can be read on the row.
  Linking.openURL(`mailto:${ABOUT_CONTACT_EMAIL}`).catch(() => {});
}

function ProductCard() {
  return (
    <View style={styles.product}>
      <Image source={appIcon} role="img" aria-label="沐澜语舍 Logo" style={styles.logo} />
      <Heading numberOfLines={2} style={styles.name}>
        沐澜语舍
      </Heading>
      <Text style={styles.version}>{formatVersionLine(Constants.expoConfig ?? {})}</Text>
    </View>
  );
}

type AboutRowProps = {
  glyph: LucideIcon;
  label: string;
  value: string;
  hasChevron?: boolean;
  onPress: () => void;
};

function AboutRow({ glyph, label, value, hasChevron = true, onPress }: AboutRowProps) {
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <Icon glyph={glyph} size={20} color={colors.greenQuiet} />
      <View style={styles.rowTexts}>
        <Text style={styles.label}>{label}</Text>
        <Text numberOfLines={1} style={styles.value}>
          {value}
        </Text>
      </View>
      {hasChevron && <Icon glyph={ChevronRight} size={18} color={colors.muted} />}
    </Pressable>
  );
}

function Publisher() {
  const recordNumber: unknown = Constants.expoConfig?.extra?.appIcpRecordNumber;
  return (
    <View style={styles.publisher}>
      <Text style={styles.publisherText}>{PUBLISHER_NAME}</Text>
      <Text style={styles.publisherText}>© {new Date().getFullYear()} 保留所有权利</Text>
      {recordNumber ? <Text style={styles.publisherText}>App备案号：{String(recordNumber)}</Text> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  product: {
    alignItems: 'center',
    gap: spacing.group,
    padding: spacing.major,
    backgroundColor: colors.foam,
    borderRadius: radii.sheet,
    ...shadows.card,
  },
  logo: { width: 84, height: 84, borderRadius: 20 },
  name: { ...typography.pageTitle, color: colors.greenHouse, fontWeight: 'bold', textAlign: 'center' },
  version: { ...typography.meta, color: colors.espressoSoft },
  rows: { overflow: 'hidden', backgroundColor: colors.foam, borderRadius: radii.sheet, ...shadows.card },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    minHeight: 60,
    paddingHorizontal: spacing.page,
    paddingVertical: spacing.group,
  },
  pressed: pressedLooks.tinted,
  rowTexts: { flex: 1, gap: 2 },
  label: { ...typography.cardTitle, color: colors.espresso, fontWeight: '500' },
  value: { ...typography.meta, color: colors.espressoSoft },
  publisher: { alignItems: 'center', gap: 2, paddingVertical: spacing.group },
  publisherText: { ...typography.meta, color: colors.espressoSoft, textAlign: 'center' },
});
