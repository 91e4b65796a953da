import type { LucideIcon } from 'lucide-react-native';
import { ActivityIndicator, Pressable, StyleSheet } from 'react-native';

import { describeSelection } from '@/ui/describeSelection';
import { colors, radii } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';

type IconActionButtonProps = {
  icon: LucideIcon;
  label: string;
  onPress: () => void;
  look?: 'plain' | 'active' | 'danger';
  /** Shows a spinner, and takes no presses. */
  isBusy?: boolean;
  size?: number;
};

/** A round button beside what it is about. */
export function IconActionButton({
  icon,
  label,
  onPress,
  look = 'plain',
  isBusy = false,
  size = 40,
}: IconActionButtonProps) {
  const { fill, color } = LOOKS[look];
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-busy={isBusy}
      {...(look === 'active' && describeSelection(true))}
      disabled={isBusy}
      hitSlop={Math.max(0, (44 - size) / 2)}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        { width: size, height: size, backgroundColor: fill },
        isBusy && styles.busy,
        pressed && styles.pressed,
      ]}
    >
      {isBusy ? (
        <ActivityIndicator size="small" color={color} />
      ) : (
        <Icon glyph={icon} size={19} color={color} />
      )}
    </Pressable>
  );
}

const LOOKS = {
  plain: { fill: colors.greenMist, color: colors.greenHouse },
  active: { fill: colors.greenQuiet, color: colors.foam },
  danger: { fill: 'rgba(159,52,46,0.08)', color: colors.danger },
};

const styles = StyleSheet.create({
  button: { alignItems: 'center', justifyContent: 'center', borderRadius: radii.full },
  busy: { opacity: 0.56 },
  pressed: { opacity: 0.78 },
});
