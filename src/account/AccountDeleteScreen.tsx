import Check from 'lucide-react-native/icons/check';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { AuthUser } from '@/session/authRecords';
import { useAppSelector } from '@/session/sessionStore';
import { AppButton } from '@/ui/AppButton';
import { AppDialog } from '@/ui/layers/AppDialog';
import { colors, controlSizes, radii, shadows, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { Notice } from '@/ui/status/Notice';
import { pageStyles } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { type LinkedProvider, useAccountDeletion } from './useAccountDeletion';
import { UnknownLearnerPage } from './UnknownLearnerPage';
import { useNoticeInSight } from './useNoticeInSight';

const ACKNOWLEDGEMENTS = [
  {
    label: '确认删除后数据无法恢复',
    text: '我已知晓：账号删除后无法恢复，学习进度、生词、错题、练习和本地记录将被永久清除。',
  },
  {
    label: '确认自愿放弃剩余账号权益',
    text: '我自愿放弃账号中尚未使用的剩余额度和其他全部权益；删除后，这些权益不予恢复，也不能转移。',
  },
];

export function AccountDeleteScreen() {
  const { accessToken, user } = useAppSelector(({ auth }) => auth);
  if (!accessToken || !user) return <UnknownLearnerPage title="删除账号" />;
  return (
    <View style={pageStyles.page}>
      <TopBar title="删除账号" />
      <AccountDeletion accessToken={accessToken} user={user} />
    </View>
  );
}

function AccountDeletion({ accessToken, user }: { accessToken: string; user: AuthUser }) {
  const { bottom } = useSafeAreaInsets();
  const isDeleting = useAppSelector(({ auth }) => auth.loading);
  const deletion = useAccountDeletion(accessToken);
  const page = useNoticeInSight(deletion.errorText);
  const [acknowledged, setAcknowledged] = useState<string[]>([]);
  const [isAsking, setIsAsking] = useState(false);
  const stopAsking = () => setIsAsking(false);

  const toggleAcknowledgement = (label: string) => {
    const others = acknowledged.filter((each) => each !== label);
    setAcknowledged(others.length < acknowledged.length ? others : [...others, label]);
    deletion.clearError();
  };

  // The server's user is taken as it comes.
  const providers = Array.isArray(user.linkedAuthProviders) ? user.linkedAuthProviders : [];
  const canDelete =
    providers.length > 0 && deletion.isReauthorized && acknowledged.length === ACKNOWLEDGEMENTS.length;

  return (
    <ScrollView
      ref={page}
      contentContainerStyle={[pageStyles.form, { paddingBottom: bottom + spacing.major }]}
    >
      <View style={styles.warning}>
        <View style={styles.warningTitleRow}>
          <Icon glyph={TriangleAlert} size={20} color={colors.danger} />
          <Heading style={styles.warningTitle}>删除后不可恢复</Heading>
        </View>
        {ACKNOWLEDGEMENTS.map(({ label, text }) => (
          <Acknowledgement
            key={label}
            label={label}
            text={text}
            isTicked={acknowledged.includes(label)}
            onToggle={() => toggleAcknowledgement(label)}
          />
        ))}
      </View>
      {deletion.errorText ? <Notice text={deletion.errorText} /> : null}
      <ReauthorizationCard
        providers={providers}
        isPending={deletion.isReauthorizing}
        isDone={deletion.isReauthorized}
        onReauthorize={deletion.reauthorize}
      />
      <AppButton
        fullWidth
        tone="danger"
        label="永久删除账号"
        disabled={!canDelete}
        loading={isDeleting}
        loadingLabel="正在删除"
        onPress={() => {
          deletion.clearError();
          setIsAsking(true);
        }}
      />
      <AppDialog
        visible={isAsking}
        title="最后确认删除账号？"
        body="此操作无法撤销。确认后旧账号会立即退出，学习数据将被永久清除。"
        onClose={stopAsking}
        secondaryAction={{ label: '取消', disabled: isDeleting, onPress: stopAsking }}
        primaryAction={{
          label: '确认永久删除',
          tone: 'danger',
          disabled: isDeleting,
          onPress: () => {
            stopAsking();
            deletion.deleteAccount();
          },
        }}
      />
    </ScrollView>
  );
}

type AcknowledgementProps = { label: string; text: string; isTicked: boolean; onToggle: () => void };

function Acknowledgement({ label, text, isTicked, onToggle }: AcknowledgementProps) {
  return (
    <Pressable
      role="checkbox"
      aria-label={label}
      aria-checked={isTicked}
      onPress={onToggle}
      style={styles.acknowledgement}
    >
      <View style={[styles.box, isTicked && styles.tickedBox]}>
        {isTicked && <Icon glyph={Check} size={14} strokeWidth={3} color={colors.foam} />}
      </View>
      <Text style={styles.acknowledgementText}>{text}</Text>
    </Pressable>
  );
}

type ReauthorizationCardProps = {
  providers: LinkedProvider[];
  isPending: boolean;
  isDone: boolean;
  onReauthorize: (provider: LinkedProvider) => void;
};

function ReauthorizationCard({ providers, isPending, isDone, onReauthorize }: ReauthorizationCardProps) {
  return (
    <View style={styles.card}>
      <Heading style={styles.cardTitle}>重新授权当前第三方账号</Heading>
      {providers.length > 0 ? (
        <>
          <Text style={styles.cardText}>请选择当前账号已绑定的登录方式</Text>
          <View style={styles.providers}>
            {providers.map((provider) => (
              <AppButton
                key={provider}
                size="compact"
                tone="secondary"
                label={provider === 'wechat' ? '微信授权' : 'Apple 授权'}
                adjustLabelToFit={false}
                loading={isPending}
                onPress={() => onReauthorize(provider)}
              />
            ))}
            {isDone && !isPending && (
              <View role="status" style={styles.done}>
                <Icon glyph={Check} size={16} color={colors.greenQuiet} />
                <Text style={styles.doneText}>已重新授权</Text>
              </View>
            )}
          </View>
        </>
      ) : (
        <Text role="alert" style={styles.cardText}>
          当前账号没有已绑定的微信或 Apple 登录方式，暂时无法在 App 内自助删除，请联系客服处理。
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  warning: {
    gap: spacing.group,
    padding: spacing.page,
    backgroundColor: colors.foam,
    borderColor: colors.dangerLine,
    borderRadius: radii.sheet,
    borderWidth: 1,
  },
  warningTitleRow: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
  warningTitle: { ...typography.sectionTitle, color: colors.danger, fontWeight: 'bold' },
  acknowledgement: {
    flexDirection: 'row',
    gap: spacing.card,
    minHeight: controlSizes.primary,
    paddingVertical: spacing.group,
  },
  box: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 20,
    height: 20,
    borderColor: colors.danger,
    borderRadius: 6,
    borderWidth: 1.5,
  },
  tickedBox: { backgroundColor: colors.danger },
  acknowledgementText: { ...typography.body, flex: 1, color: colors.espresso },
  card: {
    gap: spacing.group,
    padding: spacing.page,
    backgroundColor: colors.foam,
    borderRadius: radii.sheet,
    ...shadows.card,
  },
  cardTitle: { ...typography.cardTitle, color: colors.greenHouse, fontWeight: 'bold' },
  cardText: { ...typography.label, color: colors.espressoSoft },
  providers: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: spacing.group,
    marginTop: spacing.inline,
  },
  done: { flexDirection: 'row', alignItems: 'center', gap: spacing.inline },
  doneText: { ...typography.label, color: colors.greenQuiet, fontWeight: '600' },
});
