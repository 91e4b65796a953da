import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import type { PropsWithChildren, ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';

import { colors, radii, spacing, typography } from '../designTokens';
import { Icon } from '../Icon';

type NoticeProps = PropsWithChildren<{
  text: string;
  /** Something has failed, something is not as it should be, or it is only good to know. */
  tone?: keyof typeof TONES;
  /** A failure brings its own. */
  icon?: ReactNode;
  /** Where there is no room for more. */
  maxLines?: number;
  style?: StyleProp<ViewStyle>;
}>;

/** A box within a page that says what is the matter there. Its children are what can be done about it. */
export function Notice({ text, tone = 'danger', icon, maxLines, style, children }: NoticeProps) {
  const { color, ...ground } = TONES[tone];
  return (
    <View
      role={tone === 'danger' ? 'alert' : undefined}
      aria-live="polite"
      style={[styles.notice, ground, style]}
    >
      {icon ?? (tone === 'danger' && <Icon glyph={TriangleAlert} size={18} color={color} />)}
      <Text numberOfLines={maxLines} style={[styles.text, { color }]}>
        {text}
      </Text>
      {children}
    </View>
  );
}

const TONES = {
  danger: { backgroundColor: colors.dangerMist, color: colors.danger },
  warning: {
    backgroundColor: colors.goldLightest,
    borderColor: colors.gold,
    borderWidth: 1,
    color: colors.greenHouse,
  },
  info: { backgroundColor: colors.greenSoft, color: colors.greenHouse },
};

const styles = StyleSheet.create({
  notice: {
    flexDirection: 'row',
    // A button that large letters have widened goes below the text.
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: spacing.card,
    paddingHorizontal: spacing.page,
    paddingVertical: spacing.card,
    borderRadius: radii.card,
  },
  // Some failures name an address, which is wider than the page and breaks only where it must.
  text: { ...typography.body, flexGrow: 1, flexShrink: 1, flexBasis: '45%', minWidth: 0 },
});
