import Info from 'lucide-react-native/icons/info';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

import { colors, spacing } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { Notice } from '@/ui/status/Notice';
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
    <Notice
      tone="warning"
      icon={<Icon glyph={Info} size={18} color={colors.greenHouse} />}
      text={`已超过当前上限，取消到 ${getSelection(active).limit} 本以内后可添加新词书。`}
      style={[styles.notice, style]}
    />
  );
}

const styles = StyleSheet.create({ notice: { marginHorizontal: spacing.page } });
