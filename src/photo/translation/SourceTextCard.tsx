import Camera from 'lucide-react-native/icons/camera';
import { StyleSheet, Text, TextInput, View } from 'react-native';

import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { IconButton } from '@/ui/IconButton';
import { cardFrame } from '@/ui/pageStyles';
import { CopyButton } from './CopyButton';
import type { Translation } from './useTranslation';

type SourceTextCardProps = { translation: Translation; onCameraPress: () => void };

/** The text to translate, and how much of it there may be. */
export function SourceTextCard({ translation, onCameraPress }: SourceTextCardProps) {
  const { input, setInput, status, isTranslating, isSignedIn } = translation;
  const isCameraLocked = isTranslating || !isSignedIn;
  return (
    <View style={styles.card}>
      <TextInput
        multiline
        aria-label="原文"
        placeholder="在此输入或粘贴文本..."
        placeholderTextColor={colors.muted}
        value={input}
        onChangeText={setInput}
        style={styles.input}
      />
      <Text
        maxFontSizeMultiplier={1.4}
        style={[styles.counter, status.isOverLimit && { color: colors.danger }]}
      >
        {`Tᵀ ${input.length} / ${status.characterLimit}`}
      </Text>
      <View style={styles.tools}>
        <IconButton
          look="soft"
          glyph={Camera}
          icon={{ size: 21, color: colors.greenQuiet }}
          label="拍照识别"
          disabled={isCameraLocked}
          onPress={onCameraPress}
        />
        <CopyButton accessibilityLabel="复制原文" value={input} />
        <View style={styles.quota}>
          <Text maxFontSizeMultiplier={1.4} numberOfLines={1} style={styles.quotaText}>
            {describeQuota(translation)}
          </Text>
        </View>
      </View>
    </View>
  );
}

function describeQuota({ isSignedIn, quota }: Translation): string {
  if (!isSignedIn) return '登录查看额度';
  return quota.isLoading ? '额度读取中' : `今日剩余 ${quota.remaining ?? '--'} 字符`;
}

const styles = StyleSheet.create({
  card: { ...cardFrame, padding: spacing.card },
  input: {
    height: 132,
    paddingHorizontal: spacing.inline,
    paddingVertical: spacing.inline,
    color: colors.espresso,
    fontSize: 17,
    lineHeight: 25,
    outlineWidth: 0,
    textAlignVertical: 'top',
  },
  counter: {
    ...typography.meta,
    marginTop: spacing.inline,
    paddingHorizontal: spacing.inline,
    color: colors.greenQuiet,
    fontVariant: ['tabular-nums'],
    fontWeight: '600',
    textAlign: 'right',
  },
  tools: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    marginTop: spacing.group,
    paddingTop: spacing.group,
    borderTopColor: colors.clayLine,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  quota: {
    flexShrink: 1,
    marginLeft: 'auto',
    paddingHorizontal: spacing.card,
    paddingVertical: 6,
    backgroundColor: colors.goldLightest,
    borderRadius: radii.full,
  },
  quotaText: { ...typography.meta, color: colors.espressoSoft, fontWeight: '600' },
});
