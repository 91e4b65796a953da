import type { LucideIcon } from 'lucide-react-native';
import ChevronRight from 'lucide-react-native/icons/chevron-right';

import { AppButton } from '../AppButton';
import { colors, radii } from '../designTokens';
import { Icon } from '../Icon';

type ListEmptyActionButtonProps = { icon: LucideIcon; label: string; onPress: () => void };

/** Leads from an empty list to where it is filled. */
export function ListEmptyActionButton({ icon, label, onPress }: ListEmptyActionButtonProps) {
  return (
    <AppButton
      label={label}
      size="compact"
      tone="secondary"
      leftIcon={<Icon glyph={icon} size={17} color={colors.greenQuiet} />}
      rightIcon={<Icon glyph={ChevronRight} size={17} color={colors.greenQuiet} />}
      onPress={onPress}
      style={{ borderRadius: radii.full }}
    />
  );
}
