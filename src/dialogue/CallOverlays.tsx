/*
 * Draws what accompanies a call: the place in the queue, the listening prompt with its hint on
 * cancelling, and a notice to press away. The components keep no state, so what they show and how
 * long they stay is up to the parent that renders them. The two overlays share one full-size,
 * centred style and let touches through, while the notice is itself a button.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { RecordingListeningPrompt } from '@/audio/RecordingListeningPrompt';
import { colors, controlSizes, radii, spacing, typography } from '@/ui/designTokens';

export function formatScenarioDialogueQueueMessage(aheadCount: number): string {
  // Math.max turns -2 into 0 but leaves NaN as it is; the fallback after it catches that, so the
  // text shows 0 instead.
  return `前面还有 ${Math.max(0, aheadCount) || 0} 人排队`;
}

/** While others talk to the partner. Touches pass through: the learner may hang up. */
export function QueueOverlay({ aheadCount }: { aheadCount: number }) {
  // The card is a polite live region, so a screen reader can tell a new count without breaking off
  // what it is reading.
  return (
    <View style={[styles.overlay, styles.untouchable]}>
      <View aria-live="polite" style={styles.queueCard}>
        <Text style={styles.queueTitle}>{formatScenarioDialogueQueueMessage(aheadCount)}</Text>
        <Text style={styles.queueText}>请稍等，马上为你连接</Text>
      </View>
    </View>
  );
}

type RecordingOverlayProps = { voiceLevel: number | null; isCancelling: boolean };

export function RecordingOverlay({ voiceLevel, isCancelling }: RecordingOverlayProps) {
  // In a style array later entries win and false is skipped, so cancelling replaces just the
  // colours of the hint and keeps its size. Without the untouchable style this full-size view
  // could take touches meant for the controls.
  return (
    <View style={[styles.overlay, styles.recordingOverlay, styles.untouchable]}>
      <RecordingListeningPrompt voiceLevel={voiceLevel} isCancelling={isCancelling} />
      <View style={[styles.hint, isCancelling && styles.cancellingHint]}>
        <Text style={[styles.hintText, isCancelling && styles.cancellingHintText]}>
          {isCancelling ? '松开取消' : '上滑取消'}
        </Text>
      </View>
    </View>
  );
}

/** Stays until it is pressed. */
export function NoticeBanner({ notice, onDismiss }: { notice: string; onDismiss: () => void }) {
  // The whole banner is the button, labelled with the notice itself. Pressing it only calls
  // onDismiss; it disappears once the parent stops rendering it.
  return (
    <Pressable role="button" aria-label={notice} onPress={onDismiss} style={styles.notice}>
      <Text style={styles.noticeText}>{notice}</Text>
    </Pressable>
  );
}

/**
 * The bottom padding of 52 shrinks the area in which the recording overlay centres its content,
 * which lifts that content by 26.
 */
const styles = StyleSheet.create({
  overlay: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: spacing.major,
  },
  untouchable: { pointerEvents: 'none' },
  queueCard: {
    alignItems: 'center',
    gap: spacing.group,
    paddingVertical: spacing.section,
    paddingHorizontal: spacing.major,
    borderRadius: 24,
    backgroundColor: 'rgba(30,57,50,0.92)',
  },
  queueTitle: {
    maxWidth: 280,
    fontSize: 16,
    lineHeight: 23,
    fontWeight: '700',
    color: colors.foam,
    textAlign: 'center',
  },
  queueText: { ...typography.label, maxWidth: 280, color: 'rgba(255,255,255,0.76)', textAlign: 'center' },
  recordingOverlay: { gap: spacing.page, paddingBottom: 52 },
  hint: {
    alignItems: 'center',
    minWidth: 104,
    paddingVertical: spacing.group,
    paddingHorizontal: spacing.page,
    borderWidth: 1,
    borderColor: colors.clayLine,
    borderRadius: radii.full,
    backgroundColor: colors.foam,
  },
  hintText: { ...typography.label, fontWeight: '700', color: colors.espressoSoft },
  cancellingHint: { borderColor: colors.dangerLine, backgroundColor: colors.dangerMist },
  cancellingHintText: { color: colors.danger },
  notice: {
    alignItems: 'center',
    justifyContent: 'center',
    width: '100%',
    minHeight: controlSizes.primary,
    maxWidth: 360,
    paddingVertical: spacing.group,
    paddingHorizontal: spacing.page,
    borderRadius: radii.card,
    backgroundColor: colors.greenHouse,
  },
  noticeText: { ...typography.label, color: colors.foam, textAlign: 'center' },
});
