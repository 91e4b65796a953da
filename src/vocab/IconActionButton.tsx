import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet } from 'react-native';

import { IconButton } from '@/ui/IconButton';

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
  look = 'plain',
  isBusy = false,
  size = 40,
  ...button
}: IconActionButtonProps) {
  return (
    <IconButton
      {...button}
      look={LOOKS[look]}
      size={size}
      glyph={icon}
      icon={{ size: 19 }}
      isBusy={isBusy}
      isActive={look === 'active' || undefined}
      style={isBusy && styles.busy}
      pressedLook={styles.pressed}
    />
  );
}

const LOOKS = { plain: 'soft', active: 'filled', danger: 'danger' } as const;

const styles = StyleSheet.create({ busy: { opacity: 0.5 }, pressed: { opacity: 0.78 } });
