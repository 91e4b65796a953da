import type { PropsWithChildren, ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';

import { colors, typography } from '@/ui/designTokens';
import { PinnedActionPage } from './PinnedActionPage';

type ResultPageProps = PropsWithChildren<{ topBar: ReactNode; action: ReactNode }>;

/** What a machine has read or solved, with a word of caution. */
export function ResultPage({ children, ...page }: ResultPageProps) {
  return (
    <PinnedActionPage {...page}>
      {children}
      <Text style={styles.caution}>结果仅供参考，答案未必准确无误</Text>
    </PinnedActionPage>
  );
}

const styles = StyleSheet.create({
  caution: { ...typography.meta, color: colors.espressoSoft, textAlign: 'center' },
});
