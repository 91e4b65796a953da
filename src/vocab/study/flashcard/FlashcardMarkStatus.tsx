import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';

import { colors, spacing, typography } from '@/ui/designTokens';
import { InlineNotice } from '../InlineNotice';
import { studyColumn } from '../studyColumn';
import type { Lesson } from '../useLesson';

/** Most reports are over before anyone could read of them. */
const NOTICE_DELAY_MS = 300;

type FlashcardMarkStatusProps = Pick<Lesson['learning'], 'isPending' | 'failure'> & { isCompact: boolean };

/** Says below the card why that stands still: its word is being reported as learned, or could not be. */
export function FlashcardMarkStatus({ isPending, failure, isCompact }: FlashcardMarkStatusProps) {
  return (
    <View aria-live="polite" style={[styles.room, isCompact && styles.compactRoom]}>
      {failure && (
        <InlineNotice
          message={failure.message}
          // A broken connection names its address, which would push the buttons out of sight.
          maxLines={isCompact ? 3 : undefined}
          retryLabel="重试记录"
          onRetry={failure.retry}
        />
      )}
      {isPending && (
        <Animated.View entering={FadeIn.delay(NOTICE_DELAY_MS)} style={styles.wait}>
          <ActivityIndicator size="small" color={colors.whiteSoft} />
          <Text style={styles.text}>正在记录学习进度…</Text>
        </Animated.View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  // The card stays where it is when there is something to say.
  room: {
    ...studyColumn,
    justifyContent: 'center',
    minHeight: 76,
    paddingVertical: spacing.group,
  },
  compactRoom: { minHeight: 24, paddingVertical: spacing.inline },
  wait: { flexDirection: 'row', alignItems: 'center', alignSelf: 'center', gap: spacing.group },
  text: { ...typography.label, color: colors.whiteSoft },
});
