import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import { StyleSheet } from 'react-native';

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
      hitSlop={{ left: 8 }}
      style={styles.button}
      pressedLook={pressedLooks.dimmed}
      onPress={onPress ?? goBack}
    />
  );
}

const styles = StyleSheet.create({ button: { width: 36 } });
