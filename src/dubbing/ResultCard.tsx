/*
 * Shows how a finished job turned out and, where it completed, whether its audio has reached the
 * phone. Generating and saving are separate steps: a completed job can still be saving, or have
 * failed to save. Playing and downloading need both steps done, while a retry is offered when only
 * the second one failed.
 */
import type { LucideIcon } from 'lucide-react-native';
import Download from 'lucide-react-native/icons/download';
import Play from 'lucide-react-native/icons/play';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { cardFrame } from '@/ui/pageStyles';
import { RetryButton } from '@/ui/status/RetryButton';
import type { AiDubbingJob } from './aiDubbingRecords';
import { describeJobFailure } from './dubbingFailures';

type ResultCardProps = {
  /** It has ended. */
  job: AiDubbingJob;
  /** Its audio is on the phone. */
  locallyReady: boolean;
  /**
   * Reached only when the job is completed and its audio is on the phone, as the button is
   * disabled before; the same holds for onDownload.
   */
  onPlay: () => void;
  onDownload: () => void;
  /** Where saving the audio has failed. */
  onRetrySave?: () => void;
};

/**
 * A completed job that isn't saved reads 保存中 without onRetrySave, and 未保存 with a retry button when
 * it is given. A failed job shows neither badge nor buttons, whatever locallyReady says.
 */
export function ResultCard({ job, locallyReady, onPlay, onDownload, onRetrySave }: ResultCardProps) {
  // Anything but "completed" is drawn as a failure, which is why the job must have ended: one
  // still "processing" would read 生成失败.
  const isCompleted = job.status === 'completed';
  const canUse = isCompleted && locallyReady;
  // The presence of onRetrySave is itself the sign that saving failed, so a parent must not pass
  // it while saving is still running.
  const canRetrySave = isCompleted && !locallyReady && onRetrySave !== undefined;
  // Follows the status after a dot; without a reason the status stands alone.
  const reason = describeJobFailure(job);
  return (
    <View aria-live="polite" style={styles.card}>
      <View style={styles.head}>
        <View style={styles.texts}>
          <Heading style={styles.title}>生成结果</Heading>
          <Text style={[styles.status, !isCompleted && styles.failure]}>
            {(isCompleted ? '已完成' : '生成失败') + (reason ? ` · ${reason}` : '')}
          </Text>
        </View>
        {isCompleted && (
          <Text style={[styles.badge, !locallyReady && styles.waitingBadge]}>
            {describeSaving(locallyReady, canRetrySave)}
          </Text>
        )}
      </View>
      {canRetrySave && <RetryButton label="重试保存" onPress={onRetrySave} />}
      {isCompleted && (
        <View style={styles.actions}>
          <ActionButton icon={Play} label="播放" tone="light" disabled={!canUse} onPress={onPlay} />
          <ActionButton icon={Download} label="下载" tone="dark" disabled={!canUse} onPress={onDownload} />
        </View>
      )}
    </View>
  );
}

/**
 * Called for completed jobs only. It gets canRetrySave as hasFailed, so 未保存 and the retry button
 * appear together.
 */
function describeSaving(isSaved: boolean, hasFailed: boolean): string {
  if (isSaved) return '已保存';
  return hasFailed ? '未保存' : '保存中';
}

type ActionButtonProps = {
  icon: LucideIcon;
  label: string;
  /**
   * Chooses the background and, to contrast with it, the colour of icon and label.
   */
  tone: 'light' | 'dark';
  disabled: boolean;
  onPress: () => void;
};

function ActionButton({ icon, label, tone, disabled, onPress }: ActionButtonProps) {
  // Set here and not in the styles, because the icon takes its colour as a prop while the label
  // takes it as a style.
  const color = tone === 'dark' ? colors.foam : colors.greenHouse;
  return (
    <Pressable
      role="button"
      aria-label={label}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.action,
        tone === 'dark' ? styles.dark : styles.light,
        disabled && styles.disabled,
        pressed && styles.pressed,
      ]}
    >
      <Icon glyph={icon} size={18} color={color} />
      <Text style={[styles.actionLabel, { color }]}>{label}</Text>
    </Pressable>
  );
}

/**
 * Both actions have flex 1 and so share the row equally. The states come after the tone in the
 * style list, which lets them override it.
 */
const styles = StyleSheet.create({
  card: { ...cardFrame, gap: spacing.page, padding: spacing.page },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.card },
  texts: { flex: 1, gap: spacing.inline },
  title: { ...typography.sectionTitle, color: colors.greenHouse, fontWeight: '700' },
  status: { ...typography.body, color: colors.espressoSoft },
  failure: { color: colors.danger },
  badge: {
    ...typography.meta,
    overflow: 'hidden',
    paddingHorizontal: spacing.card,
    paddingVertical: spacing.inline,
    backgroundColor: colors.greenMist,
    borderRadius: radii.full,
    color: colors.greenQuiet,
    fontWeight: '700',
  },
  waitingBadge: { backgroundColor: colors.goldLightest, color: colors.espressoSoft },
  actions: { flexDirection: 'row', gap: spacing.card },
  action: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.group,
    minHeight: controlSizes.primary,
    paddingHorizontal: spacing.card,
    borderRadius: radii.full,
  },
  light: { backgroundColor: colors.greenSoft },
  dark: { backgroundColor: colors.greenHouse },
  disabled: { opacity: 0.45 },
  pressed: pressedLooks.sunk,
  actionLabel: { ...typography.body, fontWeight: '700' },
});
