import Plus from 'lucide-react-native/icons/plus';

import { AppButton } from '../AppButton';
import { colors } from '../designTokens';
import { Icon } from '../Icon';

/** Leads from the learner's own list to the catalogue. */
export function AddBookButton({ label, onPress }: { label: string; onPress: () => void }) {
  return (
    <AppButton
      fullWidth
      label={label}
      tone="outline"
      leftIcon={<Icon glyph={Plus} size={18} color={colors.greenQuiet} />}
      onPress={onPress}
    />
  );
}
