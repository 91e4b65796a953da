import MessageCircleMore from 'lucide-react-native/icons/message-circle-more';
import { useState } from 'react';
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { wechatCustomerService } from '@/platform/wechat/wechatCustomerService';
import type { WechatCustomerServiceResult } from '@/platform/wechat/wechatCustomerService.types';
import { readWechatSettings } from '@/platform/wechat/wechatSettings';
import { AppButton } from '@/ui/AppButton';
import { colors, radii, shadows, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { narrowColumn, pageStyles } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { useSingleFlightAction } from '@/ui/writes/useSingleFlight';
import { CustomerServicePoster, getCustomerServicePosterSize } from './CustomerServicePoster';

/** For when WeChat can't open the conversation itself: its code can be scanned. */
export function WechatCustomerServiceScreen() {
  const { bottom } = useSafeAreaInsets();
  const { width } = useWindowDimensions();
  const [message, setMessage] = useState('');
  const { isPending, run } = useSingleFlightAction();
  const { customerServiceUrl } = readWechatSettings();

  const openCustomerService = () =>
    void run(async () => {
      setMessage('');
      const result = await wechatCustomerService.open();
      if (result.status !== 'opened') setMessage(explainFailure(result, Boolean(customerServiceUrl)));
    });

  return (
    <View style={pageStyles.page}>
      <TopBar title="微信客服" />
      <ScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[pageStyles.form, { paddingBottom: bottom + spacing.major }]}
      >
        {customerServiceUrl ? <Introduction /> : null}
        {/* There before its text is, or nobody is told of the change. */}
        <View aria-live="polite" style={message ? styles.banner : styles.emptyBanner}>
          {message ? <Text style={styles.bannerText}>{message}</Text> : null}
        </View>
        <View style={styles.card}>
          {customerServiceUrl ? (
            <CustomerServicePoster
              url={customerServiceUrl}
              size={getCustomerServicePosterSize(Math.min(width, narrowColumn.maxWidth))}
            />
          ) : (
            <View style={styles.noCode}>
              <Text style={styles.title}>暂无客服二维码</Text>
              <Text style={styles.text}>当前版本尚未配置客服账号，暂时无法扫码咨询。</Text>
            </View>
          )}
        </View>
        <AppButton
          fullWidth
          label="重新打开微信客服"
          loading={isPending}
          loadingLabel="正在打开微信客服"
          onPress={openCustomerService}
        />
      </ScrollView>
    </View>
  );
}

function Introduction() {
  return (
    <View style={styles.introduction}>
      <View style={styles.introductionIcon}>
        <Icon glyph={MessageCircleMore} size={22} color={colors.greenQuiet} />
      </View>
      <View style={styles.introductionTexts}>
        <Heading style={styles.title}>微信扫码咨询客服</Heading>
        <Text style={styles.text}>
          如未安装微信或客服暂时无法打开，可截图后使用微信识别二维码，或使用另一台设备扫码。
        </Text>
      </View>
    </View>
  );
}

/** Sends people to the code only where there is one. */
function explainFailure(
  result: Exclude<WechatCustomerServiceResult, { status: 'opened' }>,
  hasCode: boolean,
): string {
  const wayOut = hasCode ? '，请使用微信扫描下方二维码咨询客服。' : '。';
  switch (result.status) {
    case 'not_installed':
      return `当前设备未安装微信${wayOut}`;
    case 'unsupported':
      return `当前版本暂时无法直接打开微信${wayOut}`;
    case 'failed':
      return result.message;
  }
}

const styles = StyleSheet.create({
  introduction: { flexDirection: 'row', gap: spacing.card },
  introductionIcon: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 44,
    height: 44,
    backgroundColor: colors.greenSoft,
    borderRadius: radii.full,
  },
  introductionTexts: { flex: 1, gap: spacing.inline },
  title: { ...typography.sectionTitle, color: colors.greenHouse, fontWeight: 'bold' },
  text: { ...typography.label, color: colors.espressoSoft },
  banner: {
    padding: spacing.card,
    backgroundColor: colors.goldLightest,
    borderColor: colors.gold,
    borderRadius: radii.control,
    borderWidth: 1,
  },
  emptyBanner: { marginTop: -spacing.page },
  bannerText: { ...typography.label, color: colors.espresso },
  card: {
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: colors.clayLine,
    borderRadius: radii.sheet,
    backgroundColor: colors.foam,
    ...shadows.card,
  },
  noCode: { gap: spacing.inline, padding: spacing.section },
});
