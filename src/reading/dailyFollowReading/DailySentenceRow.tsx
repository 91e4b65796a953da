/*
 * Lays out one sentence of a list: play button, both texts, date, a playback failure if there is
 * one, and a favourite button where removal is allowed. It holds no state; the list decides which
 * row is playing.
 */
import { StyleSheet, Text, View } from 'react-native';
import { AudioPlayButton } from '@/audio/AudioPlayButton';
import { colors, controlSizes, spacing, typography } from '@/ui/designTokens';
import { pageStyles } from '@/ui/pageStyles';
import { PlaybackFailure } from '../PlaybackFailure';
import { DailyFavoriteButton } from './DailyFavoriteButton';
import type { DailyFollowReadingSentence } from './dailyFollowReadingRecords';

type DailySentenceRowProps = {
  sentence: DailyFollowReadingSentence;
  /**
   * Already worded for display by the list, and may be empty.
   */
  date: string;
  isPlaying: boolean;
  isLoading: boolean;
  /**
   * Null for each row but the active one, so a failure appears beneath the sentence that caused
   * it.
   */
  errorMessage: string | null;
  /**
   * True only in the favourites list. Each sentence there is a favourite already, so the button
   * gets a constant `isFavorite` instead of asking for the status row by row, and a press always
   * means removal.
   */
  canRemove: boolean;
  onTogglePlayback: () => void;
};

export function DailySentenceRow({
  sentence: { id, russianText, chineseText, audioPlaybackUrl },
  date,
  isPlaying,
  isLoading,
  errorMessage,
  canRemove,
  onTogglePlayback,
}: DailySentenceRowProps) {
  return (
    <View style={pageStyles.row}>
      <AudioPlayButton
        isPlaying={isPlaying}
        isLoading={isLoading}
        disabled={!audioPlaybackUrl}
        size={controlSizes.primary}
        iconSize={19}
        onPress={onTogglePlayback}
      />
      <View style={styles.texts}>
        <Text selectable style={[styles.russian, isPlaying && styles.spoken]}>
          {russianText}
        </Text>
        <Text selectable style={styles.chinese}>
          {chineseText}
        </Text>
        <Text style={styles.date}>{date}</Text>
        <PlaybackFailure message={errorMessage} />
      </View>
      {canRemove && <DailyFavoriteButton sentenceId={id} isFavorite />}
    </View>
  );
}

const styles = StyleSheet.create({
  texts: { flex: 1, gap: spacing.inline },
  russian: { ...typography.cardTitle, fontWeight: '600', color: colors.greenHouse },
  spoken: { color: colors.greenQuiet },
  chinese: { ...typography.label, color: colors.espressoSoft },
  date: { ...typography.meta, color: colors.espressoSoft },
});
