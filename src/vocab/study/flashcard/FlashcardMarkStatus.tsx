import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';

import { AppButton } from '@/ui/AppButton';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { studyColumn } from '../studyColumn';
import type { Lesson } from '../useLesson';

/** Most reports are over before anyone could read of them. */
const NOTICE_DELAY_MS = 300;

/** Says below the card why that stands still: its word is being reported as learned, or could not be. */
export function FlashcardMarkStatus({ isPending, failure }: Lesson['learning']) {
  return (
    <View aria-live="polite" style={styles.room}>
      {failure && (
        <View style={styles.failure}>
          <Text style={styles.message}>{failure.message}</Text>
          <AppButton size="compact" tone="secondary" label="重试记录" onPress={failure.retry} />
        </View>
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
  room: {
    ...studyColumn,
    justifyContent: 'center',
    minHeight: 76,
    paddingVertical: spacing.group,
  },
  failure: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'center',
    gap: spacing.card,
    maxWidth: '100%',
    paddingLeft: spacing.page,
    paddingRight: 4,
    paddingVertical: 4,
    backgroundColor: colors.foam,
    borderRadius: radii.card,
  },
  // A message may hold an address, which is wider than the page.
  message: { ...typography.label, flexShrink: 1, minWidth: 0, color: colors.danger, fontWeight: '600' },
  wait: { flexDirection: 'row', alignItems: 'center', alignSelf: 'center', gap: spacing.group },
  text: { ...typography.label, color: colors.whiteSoft },
});
