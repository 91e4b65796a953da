import ShieldCheck from 'lucide-react-native/icons/shield-check';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { StyleSheet, Text, View } from 'react-native';
import { useAppRouter } from '@/platform/router';
import { useAppSelector } from '@/session/sessionStore';
import { colors, radii, shadows, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { pageStyles } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { MenuRow } from './MenuRow';
import { UnknownLearnerPage } from './UnknownLearnerPage';

export function AccountSecurityScreen() {
  const router = useAppRouter();
  const user = useAppSelector(({ auth }) => auth.user);
  if (!user) return <UnknownLearnerPage title="账号与安全" />;
  return (
    <View style={pageStyles.page}>
      <TopBar title="账号与安全" />
      <View style={pageStyles.form}>
        <View style={styles.summary}>
          <Icon glyph={ShieldCheck} size={26} color={colors.gold} />
          <View style={styles.summaryTexts}>
            <Text style={styles.summaryTitle}>当前账号</Text>
            <Text selectable style={styles.summaryText}>
              用户编号 {user.businessUserId}
            </Text>
          </View>
        </View>
        <View style={styles.card}>
          <MenuRow
            glyph={Trash2}
            label="删除账号"
            isDangerous
            onPress={() => router.push('/account-delete')}
          />
        </View>
        <Text style={styles.note}>删除账号需要重新授权当前已绑定的第三方账号，完成后不可恢复。</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  summary: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    padding: spacing.page,
    backgroundColor: colors.greenHouse,
    borderRadius: radii.sheet,
  },
  summaryTexts: { flex: 1, gap: 2 },
  summaryTitle: { ...typography.sectionTitle, color: colors.foam, fontWeight: 'bold' },
  summaryText: { ...typography.label, color: colors.whiteSoft },
  card: { overflow: 'hidden', backgroundColor: colors.foam, borderRadius: radii.sheet, ...shadows.card },
  note: { ...typography.meta, paddingHorizontal: spacing.inline, color: colors.espressoSoft },
});
