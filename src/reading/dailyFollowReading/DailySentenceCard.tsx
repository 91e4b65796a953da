/*
 * Shows one sentence with its translation, its favourite button, and the controls to play it,
 * change the speed and start reading aloud. Playback state comes in through `player`, while
 * starting, pausing and opening the reading sheet go back to the parent through callbacks. The
 * favourite status is the one thing that the card fetches for itself, by sentence id.
 */
import { useQuery } from '@tanstack/react-query';
import Mic from 'lucide-react-native/icons/mic';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AudioPlayButton } from '@/audio/AudioPlayButton';
import type { CommonAudioPlayerController } from '@/audio/useCommonAudioPlayer';
import { useDictionaryDetailSheet } from '@/dictionary';
import { useAsker } from '@/session/asker';
import { AppButton } from '@/ui/AppButton';
import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { cardFrame } from '@/ui/pageStyles';
import { PlaybackFailure } from '../PlaybackFailure';
import { placeReadingWords } from '../richText/placeReadingWords';
import { ReadingMarkedText } from '../richText/ReadingMarkedText';
import { DailyFavoriteButton } from './DailyFavoriteButton';
import { buildDailyFavoriteStatusQuery } from './dailyFollowReadingQueries';
import type { DailyFollowReadingSentence } from './dailyFollowReadingRecords';

type DailySentenceCardProps = {
  sentence: DailyFollowReadingSentence;
  /**
   * The parent's player, shared with the reading sheet. The card reads its state and calls
   * `cycleRate`, but leaves play and pause to `onTogglePlayback`, so that both places follow the
   * same rule.
   */
  player: CommonAudioPlayerController;
  onTogglePlayback: () => void;
  /**
   * The parent pauses the playback and opens the sheet; the card does not know whether it is open.
   */
  onFollowRead: () => void;
};

/** The sentence that the learner hears, looks up word by word, keeps and reads aloud. */
export function DailySentenceCard({
  sentence: { id, russianText, chineseText, audioPlaybackUrl },
  player: { isPlaying, isLoading, rate, cycleRate, errorMessage },
  onTogglePlayback,
  onFollowRead,
}: DailySentenceCardProps) {
  // For a guest this query is skipped, so `data` stays undefined. The button then falls back to
  // "not a favourite", as it does while the first answer is on its way or when that answer fails.
  const favorite = useQuery(buildDailyFavoriteStatusQuery(useAsker(), id));
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <RussianSentence text={russianText} isSpoken={isPlaying} />
        <View style={styles.favorite}>
          <DailyFavoriteButton sentenceId={id} isFavorite={favorite.data?.favorited ?? false} />
        </View>
      </View>
      <Text selectable style={styles.chinese}>
        {chineseText}
      </Text>
      <View style={styles.actions}>
        <AudioPlayButton
          label={isPlaying ? '暂停俄语原音' : '播放俄语原音'}
          isPlaying={isPlaying}
          isLoading={isLoading}
          disabled={!audioPlaybackUrl}
          size={48}
          iconSize={22}
          onPress={onTogglePlayback}
        />
        <Pressable
          role="button"
          aria-label={`当前语速 ${rate} 倍，点击切换`}
          disabled={isLoading}
          onPress={() => void cycleRate()}
          style={({ pressed }) => [styles.rate, isLoading && styles.disabled, pressed && styles.pressed]}
        >
          <Text style={styles.rateText}>{`${rate}x`}</Text>
        </Pressable>
        <AppButton
          flex
          label="跟读"
          leftIcon={<Icon glyph={Mic} size={18} color={colors.foam} />}
          onPress={onFollowRead}
          style={styles.followRead}
        />
      </View>
      <PlaybackFailure message={errorMessage} />
    </View>
  );
}

/**
 * The whole text as a single stretch in segment 0. `Infinity` as the end spares counting words: a
 * sentence of three words and one of thirty use the same constant. `activeSegmentIndex` below
 * takes its number from here, so the lit segment and the placed one cannot drift apart.
 */
const WHOLE_SENTENCE = { segmentIndex: 0, wordStartIndex: 0, wordEndIndex: Infinity };

/** Lights up while it is spoken, like a sentence of an article. */
function RussianSentence({ text, isSpoken }: { text: string; isSpoken: boolean }) {
  // A pressed word is passed on as `q` to the dictionary sheet. No single word is ever marked as
  // active here (`activeWord` is null), because the sentence lights up as a whole: the heading
  // changes its colour and segment 0 becomes active together, both from `isSpoken`.
  const { openDictionaryDetail } = useDictionaryDetailSheet();
  return (
    <Heading style={[styles.russian, isSpoken && styles.spoken]}>
      <ReadingMarkedText
        spans={placeReadingWords([{ text, marks: [] }], [WHOLE_SENTENCE])}
        activeSegmentIndex={isSpoken ? WHOLE_SENTENCE.segmentIndex : undefined}
        activeWord={null}
        textColor={colors.greenHouse}
        fontFamily={undefined}
        onWordPress={(q) => openDictionaryDetail({ q })}
      />
    </Heading>
  );
}

/**
 * The sentence takes the free width (`flex: 1`), so a long text wraps beside the favourite button
 * instead of pushing it off the card. The row of actions may wrap as well.
 */
const styles = StyleSheet.create({
  card: { ...cardFrame, gap: spacing.card, padding: spacing.section },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.group },
  russian: { flex: 1, fontSize: 24, lineHeight: 34, color: colors.greenHouse },
  spoken: { color: colors.greenQuiet },
  // Beside the first line.
  favorite: { marginTop: -6 },
  chinese: { fontSize: 16, lineHeight: 25, color: colors.espressoSoft },
  actions: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: spacing.card,
    marginTop: spacing.group,
  },
  rate: {
    alignItems: 'center',
    justifyContent: 'center',
    minWidth: 60,
    minHeight: controlSizes.primary,
    paddingHorizontal: spacing.card,
    borderRadius: radii.full,
    backgroundColor: colors.greenMist,
  },
  rateText: { ...typography.body, fontWeight: '700', color: colors.greenHouse },
  // Beneath the others where the texts are large.
  followRead: { flexBasis: 108, borderRadius: radii.full },
  disabled: { opacity: 0.5 },
  pressed: pressedLooks.sunk,
});
