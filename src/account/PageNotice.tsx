import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { colors, spacing, typography } from '@/ui/designTokens';
import { useServerSilence } from '@/ui/useServerSilence';

/** In the middle of a page; above a document it takes only its own height. */
export function PageNotice({ children }: { children: ReactNode }) {
  return <View style={styles.notice}>{children}</View>;
}

export function PageNoticeText({ text }: { text: string }) {
  return <Text style={styles.text}>{text}</Text>;
}

export function PageLoadingNotice({ text }: { text: string }) {
  const serverSilence = useServerSilence();
  return (
    <PageNotice>
      <ActivityIndicator size="large" color={colors.greenQuiet} />
      <PageNoticeText text={serverSilence ? `${serverSilence.title}，${serverSilence.body}` : text} />
    </PageNotice>
  );
}

const styles = StyleSheet.create({
  notice: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.card,
    padding: spacing.page,
  },
  text: { ...typography.body, color: colors.espressoSoft, textAlign: 'center' },
});
