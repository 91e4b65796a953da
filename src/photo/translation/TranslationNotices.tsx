import { StyleSheet, Text, View } from 'react-native';

import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { RetryButton } from '@/ui/RetryButton';
import { ServerSilenceNotice } from '@/ui/ServerSilenceNotice';
import { useServerSilence } from '@/ui/useServerSilence';
import type { Translation } from './useTranslation';

/** Why nothing can be translated now, and what has failed. */
export function TranslationNotices({ translation }: { translation: Translation }) {
  const silence = useServerSilence();
  const { status, failureText, retry } = translation;
  return (
    <>
      {silence ? (
        <ServerSilenceNotice silence={silence} />
      ) : (
        status.notice && (
          <View aria-live="polite" style={[styles.banner, styles.info]}>
            <Text style={styles.infoText}>{status.notice}</Text>
          </View>
        )
      )}
      {failureText && (
        <View role="alert" style={[styles.banner, styles.failure]}>
          <Text style={styles.failureText}>{failureText}</Text>
          {retry && <RetryButton onPress={retry} />}
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    paddingHorizontal: spacing.page,
    paddingVertical: spacing.card,
    borderRadius: radii.card,
  },
  info: { backgroundColor: colors.greenSoft },
  infoText: { ...typography.body, flex: 1, color: colors.greenHouse },
  failure: { backgroundColor: '#f8e9e7' },
  // Some failures name an address, which breaks only where it must.
  failureText: { ...typography.body, flex: 1, minWidth: 0, color: colors.danger },
});
