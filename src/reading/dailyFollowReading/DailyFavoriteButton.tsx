import Bookmark from 'lucide-react-native/icons/bookmark';
import { Pressable, StyleSheet } from 'react-native';
import { colors, controlSizes, radii } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { useDailyFavoriteChange } from './dailyFollowReadingQueries';

type DailyFavoriteButtonProps = { sentenceId: string; isFavorite: boolean };

export function DailyFavoriteButton({ sentenceId, isFavorite }: DailyFavoriteButtonProps) {
  const { isPending, change } = useDailyFavoriteChange(sentenceId);
  return (
    <Pressable
      role="button"
      aria-label={isFavorite ? '取消收藏' : '收藏当前语句'}
      aria-busy={isPending}
      disabled={isPending}
      onPress={() => change(!isFavorite)}
      style={({ pressed }) => [styles.button, isPending && styles.pending, pressed && styles.pressed]}
    >
      {isFavorite ? (
        <Icon glyph={Bookmark} size={22} color={colors.gold} fill={colors.gold} />
      ) : (
        <Icon glyph={Bookmark} size={22} color={colors.greenHouse} />
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    width: controlSizes.primary,
    height: controlSizes.primary,
    // The glyph ends where the card's texts end.
    marginRight: -11,
    borderRadius: radii.full,
  },
  pending: { opacity: 0.5 },
  pressed: { transform: [{ scale: 0.94 }] },
});
