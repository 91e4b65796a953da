import Copy from 'lucide-react-native/icons/copy';
import CopyCheck from 'lucide-react-native/icons/copy-check';

import { colors } from '@/ui/designTokens';
import { IconButton } from '@/ui/IconButton';
import { useCopiedMark } from '@/ui/useCopiedMark';

const COPIED_MS = 1_200;

export function CopyButton({ accessibilityLabel, value }: { accessibilityLabel: string; value: string }) {
  const { isCopied, copy } = useCopiedMark(value, COPIED_MS);
  return (
    <IconButton
      glyph={isCopied ? CopyCheck : Copy}
      icon={{ color: isCopied ? colors.greenHouse : colors.greenQuiet }}
      label={`${accessibilityLabel}${isCopied ? '成功' : ''}`}
      disabled={!value}
      onPress={copy}
    />
  );
}
