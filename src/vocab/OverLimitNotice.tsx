import Info from 'lucide-react-native/icons/info';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';

import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import type { ActiveWordbooksResponse } from './vocabRecords';
import { getSelection } from './wordbooks';

type OverLimitNoticeProps = {
  active: ActiveWordbooksResponse | undefined;
  style?: StyleProp<ViewStyle>;
};

/** Says so while a learner has more wordbooks than are allowed by now. */
export function OverLimitNotice({ active, style }: OverLimitNoticeProps) {
  if (!active?.overLimit) return null;
  return (
    <View style={[styles.notice, style]}>
      <Icon glyph={Info} size={18} color={colors.greenHouse} />
      <Text style={styles.text}>
        {`已超过当前上限，取消到 ${getSelection(active).limit} 本以内后可添加新词书。`}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  notice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    marginHorizontal: spacing.page,
    padding: spacing.card,
    backgroundColor: colors.goldLightest,
    borderColor: colors.gold,
    borderRadius: radii.card,
    borderWidth: 1,
  },
  text: { ...typography.label, flex: 1, color: colors.greenHouse },
});
