/*
 * Toggles one sentence between favourite and not. The button keeps no state of its own: look and
 * label follow the `isFavorite` prop, a press asks for the opposite, and the mark flips when the
 * parent passes a new value.
 */
import Bookmark from 'lucide-react-native/icons/bookmark';
import { StyleSheet } from 'react-native';
import { IconButton } from '@/ui/IconButton';
import { useDailyFavoriteChange } from './dailyFollowReadingQueries';

type DailyFavoriteButtonProps = { sentenceId: string; isFavorite: boolean };

export function DailyFavoriteButton({ sentenceId, isFavorite }: DailyFavoriteButtonProps) {
  const { isPending, change } = useDailyFavoriteChange(sentenceId);
  return (
    <IconButton
      look={isFavorite ? 'marked' : 'bare'}
      glyph={Bookmark}
      icon={{ size: 22 }}
      label={isFavorite ? '取消收藏' : '收藏当前语句'}
      isBusy={isPending}
      style={styles.button}
      onPress={() => change(!isFavorite)}
    />
  );
}

// The glyph ends where the card's texts end.
const styles = StyleSheet.create({ button: { marginRight: -11 } });
