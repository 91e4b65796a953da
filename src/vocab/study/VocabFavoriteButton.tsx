import BookMarked from 'lucide-react-native/icons/book-marked';
import BookPlus from 'lucide-react-native/icons/book-plus';
import { StyleSheet } from 'react-native';

import { colors, shadows } from '@/ui/designTokens';
import { IconButton } from '@/ui/IconButton';
import { useVocabFavorite, type VocabFavoriteTarget } from './useVocabFavorite';

type VocabFavoriteButtonProps = VocabFavoriteTarget & {
  /** What the screen itself knows, until the server has been asked. */
  saved?: boolean;
  /** Something else on the screen is putting the item there. */
  isBeingSaved?: boolean;
  onSavedChange?: (isSaved: boolean) => void;
  disabled?: boolean;
  size?: number;
  iconSize?: number;
  /** "plain" has no ground, "control" a border, "radio" a shadow. */
  tone?: 'plain' | 'control' | 'radio';
};

/** Puts a studied item into the vocabulary book, or takes it out. Give each item a button of its own: a `key`. */
export function VocabFavoriteButton({
  saved,
  isBeingSaved,
  onSavedChange,
  disabled = false,
  size = 54,
  iconSize = 28,
  tone = 'plain',
  ...target
}: VocabFavoriteButtonProps) {
  const { isSaved, isBusy, toggle } = useVocabFavorite(target, { saved, isBeingSaved, onSavedChange });
  const isDisabled = disabled || isBusy;
  const isFilled = isSaved && tone !== 'plain';

  return (
    <IconButton
      look={isFilled ? 'filled' : tone === 'radio' ? 'raised' : 'bare'}
      size={size}
      glyph={isSaved ? BookMarked : BookPlus}
      icon={{ size: iconSize, strokeWidth: 2.15, fill: isSaved && !isFilled ? colors.greenSoft : 'none' }}
      label={isSaved ? '取消加入生词本' : '加入生词本'}
      isBusy={isBusy}
      disabled={disabled}
      style={[!(isFilled && tone === 'control') && styles[tone], isDisabled && styles.disabled]}
      pressedLook={styles.pressed}
      onPress={toggle}
    />
  );
}

const styles = StyleSheet.create({
  plain: {},
  control: { backgroundColor: colors.neutralCool, borderColor: colors.clayLine, borderWidth: 1 },
  radio: shadows.card,
  disabled: { opacity: 0.58 },
  pressed: { opacity: 0.74, transform: [{ scale: 0.9 }] },
});
