import ChevronLeft from 'lucide-react-native/icons/chevron-left';

import { pressedLooks } from './designTokens';
import { IconButton } from './IconButton';
import { useGoBack } from './useGoBack';

/** Stands left of the search in a `CatalogFilterPanel`. */
export function SearchHeaderBackButton({ onPress }: { onPress?: () => void }) {
  const goBack = useGoBack();
  return (
    <IconButton
      glyph={ChevronLeft}
      icon={{ size: 22 }}
      label="返回"
      pressedLook={pressedLooks.dimmed}
      onPress={onPress ?? goBack}
    />
  );
}
