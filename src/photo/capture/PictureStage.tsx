import type { PropsWithChildren, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { spacing } from '@/ui/designTokens';
import { narrowColumn } from '@/ui/pageStyles';

type PictureStageProps = PropsWithChildren<{ picture: ReactNode; top: ReactNode; bottom: ReactNode }>;

/** A picture fills the screen; controls lie over its upper and its lower edge. */
export function PictureStage({ picture, top, bottom, children }: PictureStageProps) {
  const insets = useSafeAreaInsets();
  return (
    <View style={styles.stage}>
      {children}
      <View style={StyleSheet.absoluteFill}>{picture}</View>
      <View style={[styles.top, { paddingTop: insets.top + spacing.card }]}>{top}</View>
      <View style={[styles.bottom, { paddingBottom: insets.bottom + spacing.major }]}>{bottom}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  stage: { flex: 1, justifyContent: 'space-between', backgroundColor: '#000' },
  top: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingHorizontal: spacing.page,
    pointerEvents: 'box-none',
  },
  bottom: {
    ...narrowColumn,
    gap: spacing.page,
    paddingHorizontal: spacing.page,
    pointerEvents: 'box-none',
  },
});
