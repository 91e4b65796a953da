import BookMarked from 'lucide-react-native/icons/book-marked';
import BookPlus from 'lucide-react-native/icons/book-plus';
import { ActivityIndicator, Pressable, StyleSheet } from 'react-native';

import { colors, radii, shadows } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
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
  const color = isSaved && tone !== 'plain' ? colors.foam : colors.greenHouse;

  return (
    <Pressable
      role="button"
      aria-label={isSaved ? '取消加入生词本' : '加入生词本'}
      aria-busy={isBusy}
      disabled={isDisabled}
      onPress={toggle}
      style={({ pressed }) => [
        styles.button,
        { width: size, height: size },
        styles[tone],
        isSaved && tone !== 'plain' && styles.filled,
        isDisabled && styles.disabled,
        pressed && !isDisabled && styles.pressed,
      ]}
    >
      {isBusy ? (
        <ActivityIndicator size="small" color={color} />
      ) : (
        <Icon
          glyph={isSaved ? BookMarked : BookPlus}
          size={iconSize}
          color={color}
          fill={isSaved && tone === 'plain' ? colors.greenSoft : 'none'}
          strokeWidth={2.15}
        />
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: { alignItems: 'center', justifyContent: 'center', borderRadius: radii.full },
  plain: {},
  control: { backgroundColor: colors.neutralCool, borderColor: colors.clayLine, borderWidth: 1 },
  radio: { backgroundColor: colors.neutralCool, ...shadows.card },
  filled: { backgroundColor: colors.greenQuiet, borderColor: colors.greenQuiet },
  disabled: { opacity: 0.58 },
  pressed: { opacity: 0.74, transform: [{ scale: 0.9 }] },
});
