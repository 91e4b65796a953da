/*
 * Puts one sentence on the card and lists the others beneath it as recommendations that can be
 * brought up. Only the card's sentence has a track, and a single player serves both the card and
 * the evaluation sheet. `useDailySentenceOrder` decides the order; the first of its result drives
 * the track, the preview note, the card and the target of the sheet, so they all change together.
 */
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { useEffect, useRef, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { PageAudioResourceGate } from '@/audio/PageAudioResourceGate';
import { usePreparedPageAudioTracks } from '@/audio/usePreparedPageAudioTracks';
import { useAsker, type AskerToken } from '@/session/asker';
import { colors, pressedLooks, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { cardFrame, wideColumn } from '@/ui/pageStyles';
import { useLearningPlayer } from '../detail/useLearningPlayer';
import { FollowReadingEvaluationSheet } from '../followReading/FollowReadingEvaluationSheet';
import type { FollowReadingTarget } from '../followReading/followReadingRecords';
import { recordDailyFollowReadingPreview } from './dailyFollowReadingApi';
import type { DailyFollowReadingSentence } from './dailyFollowReadingRecords';
import { DailySentenceCard } from './DailySentenceCard';
import { useDailySentenceOrder } from './dailySentenceOrder';

type DailySentencesProps = {
  items: DailyFollowReadingSentence[];
  /** Asks for the sentences again, for fresh addresses of their audio. */
  onRefresh: () => Promise<unknown>;
};

/** One sentence to work with, and others that can take its place. */
export function DailySentences({ items, onRefresh }: DailySentencesProps) {
  const { accessToken } = useAsker();
  // Opens the sheet, which stays mounted while closed, and also tells the order hook that the
  // learner is in the middle of reading aloud.
  const [isFollowReading, setIsFollowReading] = useState(false);
  const { sentences, bringToCard } = useDailySentenceOrder(items, isFollowReading);
  // With an empty list `sentence` is undefined, hence the optional chaining up to the early
  // return.
  const [sentence, ...recommendations] = sentences;
  const scrollView = useRef<ScrollView>(null);

  // At most one track: the recommendations' audio is not prepared until one of them reaches the
  // card. A sentence without an audio address gives an empty list, and the card disables its play
  // button.
  const prepared = usePreparedPageAudioTracks(
    sentence?.audioPlaybackUrl ? [buildTrack(sentence)] : [],
    accessToken,
  );
  const player = useLearningPlayer({ tracks: prepared.tracks }, onRefresh);
  const { isPlaying, isLoading, play, pause } = player;
  // A press while the audio is still loading counts as a pause, so the learner can take back a
  // start that has not been heard yet. The card and the sheet both use this function.
  const togglePlayback = () => (isPlaying || isLoading ? pause() : play());
  usePreviewNote(accessToken, sentence?.id);
  // Must stay below the hooks: React needs the same hooks in the same order at each render, even
  // when there is nothing to show.
  if (!sentence) return null;

  return (
    <PageAudioResourceGate items={prepared.items} manager={prepared.manager}>
      <ScrollView ref={scrollView} contentContainerStyle={styles.content}>
        <DailySentenceCard
          key={sentence.id}
          sentence={sentence}
          player={player}
          onTogglePlayback={() => void togglePlayback()}
          onFollowRead={() => {
            // Silences the original before the sheet opens over the card. The sheet can start it
            // again itself through `onPlayCueSegment`.
            void pause();
            setIsFollowReading(true);
          }}
        />
        {recommendations.length > 0 && <Heading style={styles.heading}>更多推荐</Heading>}
        {recommendations.map(({ id, russianText, chineseText }) => (
          <Pressable
            key={id}
            role="button"
            aria-label={`选择 ${russianText}`}
            onPress={() => {
              // The chosen sentence moves to the card at the top, which may be out of sight from
              // down here, so the page scrolls up to it.
              bringToCard(id);
              scrollView.current?.scrollTo({ y: 0, animated: true });
            }}
            style={({ pressed }) => [styles.recommendation, pressed && styles.pressed]}
          >
            <View style={styles.texts}>
              <Text style={styles.russian}>{russianText}</Text>
              <Text style={styles.chinese}>{chineseText}</Text>
            </View>
            <Icon glyph={ChevronUp} size={18} color={colors.espressoSoft} />
          </Pressable>
        ))}
      </ScrollView>
      <FollowReadingEvaluationSheet
        open={isFollowReading}
        activeTarget={buildTarget(sentence)}
        isCueSegmentPlaybackActive={isPlaying}
        isCueSegmentPlaybackPending={isLoading}
        cueSegmentPlaybackError={player.errorMessage}
        onPlayCueSegment={togglePlayback}
        onClose={() => setIsFollowReading(false)}
      />
    </PageAudioResourceGate>
  );
}

/** The server keeps what a learner was shown. Nothing here depends on it. */
function usePreviewNote(accessToken: AskerToken, sentenceId: string | undefined): void {
  // Runs for the first sentence and again whenever another one reaches the card or the token
  // changes. Other renders, such as those from playback, send nothing because neither dependency
  // has changed.
  useEffect(() => {
    // Guests have no token, so nothing is sent for them. The empty `catch` keeps a failed note
    // from becoming an unhandled rejection.
    if (accessToken && sentenceId) recordDailyFollowReadingPreview(accessToken, sentenceId).catch(() => {});
  }, [accessToken, sentenceId]);
}

function buildTrack({
  id,
  russianText,
  chineseText,
  audioPlaybackUrl,
  audioDurationMs,
  sourceHash,
}: DailyFollowReadingSentence) {
  // The player works in seconds: 3500 ms becomes 3.5. A duration of 0 or none becomes undefined,
  // so an unknown length is not taken for a track of no length.
  return {
    id: `daily:${id}`,
    kind: 'audio' as const,
    title: russianText,
    subtitle: chineseText,
    sourceUri: audioPlaybackUrl,
    sourceHash,
    durationSeconds: audioDurationMs ? audioDurationMs / 1000 : undefined,
  };
}

/**
 * Describes the sentence to the evaluation sheet as a text with one segment, number 0. `trackId`
 * must equal the id that `buildTrack` makes, so for sentence 7 both say `daily:7`; change the
 * prefix in both places or in neither.
 */
function buildTarget({
  id,
  russianText,
  chineseText,
  sourceHash,
}: DailyFollowReadingSentence): FollowReadingTarget {
  return {
    id: `dailySentence:${id}`,
    targetType: 'dailySentence',
    targetId: id,
    segmentIndex: 0,
    sourceHash,
    russianText,
    chineseText,
    trackId: `daily:${id}`,
  };
}

const styles = StyleSheet.create({
  content: { ...wideColumn, gap: spacing.card, padding: spacing.page, paddingBottom: 48 },
  heading: {
    ...typography.sectionTitle,
    marginTop: spacing.card,
    fontWeight: '700',
    color: colors.greenHouse,
  },
  recommendation: {
    ...cardFrame,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    padding: spacing.page,
  },
  texts: { flex: 1, gap: spacing.inline },
  pressed: pressedLooks.tintedCard,
  russian: { ...typography.cardTitle, fontWeight: '600', color: colors.greenHouse },
  chinese: { ...typography.label, color: colors.espressoSoft },
});
