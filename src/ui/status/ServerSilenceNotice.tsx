import CloudOff from 'lucide-react-native/icons/cloud-off';
import { StyleSheet, Text, View } from 'react-native';

import { colors, spacing, typography } from '../designTokens';
import { Icon } from '../Icon';

type ServerSilenceNoticeProps = { silence: { title: string; body: string } | undefined };

/** Says below the top bar why a lesson doesn't go on. */
export function ServerSilenceNotice({ silence }: ServerSilenceNoticeProps) {
  if (!silence) return null;
  return (
    <View aria-live="polite" style={styles.notice}>
      <Icon glyph={CloudOff} size={18} color={colors.greenHouse} />
      <Text style={styles.text}>{`${silence.title}，${silence.body}`}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  notice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    padding: spacing.card,
    backgroundColor: colors.goldLightest,
    borderBottomColor: colors.gold,
    borderBottomWidth: 1,
  },
  text: { ...typography.label, flex: 1, color: colors.greenHouse },
});
