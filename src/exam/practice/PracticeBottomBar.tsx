import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { AppButton } from '@/ui/AppButton';
import { colors, shadows, spacing } from '@/ui/designTokens';
import { wideColumn } from '@/ui/pageStyles';
import type { PracticePage } from './practicePage';

type PracticeBottomBarProps = {
  page: PracticePage;
  onPrevious: () => void;
  onSubmit: () => void;
  onNext: () => void;
};

/** The ways through a session, always at hand below the questions. */
export function PracticeBottomBar({ page, onPrevious, onSubmit, onNext }: PracticeBottomBarProps) {
  const { bottom } = useSafeAreaInsets();
  const { stage, submitButton, previous, next } = page;
  return (
    <View style={[styles.bar, { paddingBottom: Math.max(bottom, spacing.card) }]}>
      <View style={styles.buttons}>
        <AppButton flex label="上一题" tone="secondary" disabled={!previous} onPress={onPrevious} />
        {submitButton && (
          <AppButton
            flex
            label="提交答案"
            loading={submitButton === 'busy'}
            loadingLabel="提交中…"
            disabled={submitButton === 'disabled'}
            onPress={onSubmit}
            style={styles.submit}
          />
        )}
        <AppButton
          flex
          label="下一题"
          // Before an answer it skips the group: nothing to invite to.
          tone={stage === 'graded' && next ? 'primary' : 'secondary'}
          disabled={!next}
          loading={stage === 'skipping'}
          onPress={onNext}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    paddingTop: spacing.card,
    backgroundColor: colors.foam,
    borderTopColor: colors.clayLine,
    borderTopWidth: 1,
    ...shadows.control,
  },
  buttons: { ...wideColumn, flexDirection: 'row', gap: spacing.group, paddingHorizontal: spacing.page },
  submit: { flexGrow: 1.4 },
});
