import Mic from 'lucide-react-native/icons/mic';
import { type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import type { CommonAudioFileTrack } from '@/audio/commonAudioTracks';
import { PageAudioResourceGate } from '@/audio/PageAudioResourceGate';
import { useCommonAudioPlayer } from '@/audio/useCommonAudioPlayer';
import { usePreparedPageAudioTracks } from '@/audio/usePreparedPageAudioTracks';
import { useRestUnderOtherPages } from '@/audio/useRestUnderOtherPages';
import { FollowReadingEvaluationSheet } from '@/reading';
import { useAsker } from '@/session/asker';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { FittedText } from '@/ui/text/FittedText';
import { Heading } from '@/ui/text/Heading';
import { IconButton } from '@/ui/IconButton';
import { cardFrame, wideColumn } from '@/ui/pageStyles';
import { AudioIconButton } from '../AudioIconButton';
import type { BeginnerAlphabetLetter } from '../beginnerVillageRecords';
import { isTrackPlaying, toggleTrack } from '../playTrack';
import { HandwritingAnimation } from './HandwritingAnimation';
import { getBeginnerAlphabetAudioUri } from './letterAssets';

type LetterLessonProps = { letter: BeginnerAlphabetLetter; releaseId: string };

/** One letter: its name, its sound, how it is written, and a word to say aloud. */
export function LetterLesson({ letter, releaseId }: LetterLessonProps) {
  const { accessToken } = useAsker();
  const [isFollowReading, setIsFollowReading] = useState(false);
  const letterTrackId = `alphabet:${letter.id}:letter`;
  const exampleTrackId = `alphabet:${letter.id}:example`;
  const { displayText, category, pronunciationGuide, exampleText, exampleTranslation } = letter;

  const prepared = usePreparedPageAudioTracks(buildTracks(letter, releaseId), accessToken);
  // After the letter's name comes the word.
  const player = useCommonAudioPlayer({ tracks: prepared.tracks });
  useRestUnderOtherPages(player.pause);
  const hasTrack = (id: string) => prepared.tracks.some((track) => track.id === id);
  const hasExample = hasTrack(exampleTrackId);

  return (
    <View style={styles.fill}>
      <PageAudioResourceGate items={prepared.items} manager={prepared.manager}>
        <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.content}>
          <View style={[styles.card, styles.letterCard]}>
            <View style={styles.texts}>
              <FittedText minimumFontScale={0.72} style={styles.letter}>
                {displayText}
              </FittedText>
              <Text style={styles.category}>{category}</Text>
            </View>
            <AudioIconButton
              variant="hero"
              label={`播放字母 ${displayText}`}
              player={player}
              trackId={letterTrackId}
              disabled={!hasTrack(letterTrackId)}
            />
          </View>
          {pronunciationGuide !== '' && (
            <DetailSection title="发音">
              <Text selectable style={styles.guide}>
                {pronunciationGuide}
              </Text>
            </DetailSection>
          )}
          <DetailSection title="书写演示">
            <HandwritingAnimation letter={letter} />
          </DetailSection>
          {exampleText !== '' && (
            <DetailSection title="例词">
              <View style={styles.example}>
                <View style={styles.texts}>
                  <Text selectable style={styles.word}>
                    {exampleText}
                  </Text>
                  <Text selectable style={styles.meaning}>
                    {exampleTranslation}
                  </Text>
                </View>
                <AudioIconButton
                  variant="plain"
                  label={`播放例词 ${exampleText}`}
                  player={player}
                  trackId={exampleTrackId}
                  disabled={!hasExample}
                />
                <IconButton
                  look="filled"
                  glyph={Mic}
                  label={`跟读例词 ${exampleText}`}
                  disabled={!hasExample}
                  onPress={() => {
                    void player.pause();
                    setIsFollowReading(true);
                  }}
                />
              </View>
            </DetailSection>
          )}
        </ScrollView>
        <FollowReadingEvaluationSheet
          open={isFollowReading}
          activeTarget={{
            id: `beginnerAlphabetExample:${letter.id}`,
            targetType: 'beginnerAlphabetExample',
            targetId: letter.id,
            segmentIndex: 0,
            sourceHash: null,
            russianText: exampleText,
            chineseText: exampleTranslation,
            trackId: exampleTrackId,
          }}
          isCueSegmentPlaybackActive={isTrackPlaying(player, exampleTrackId)}
          isCueSegmentPlaybackPending={player.isLoading}
          cueSegmentPlaybackError={player.errorMessage}
          onPlayCueSegment={() => toggleTrack(player, exampleTrackId)}
          onClose={() => {
            void player.stop();
            setIsFollowReading(false);
          }}
        />
      </PageAudioResourceGate>
    </View>
  );
}

function buildTracks(letter: BeginnerAlphabetLetter, releaseId: string): CommonAudioFileTrack[] {
  const { id, displayText, pronunciationGuide, exampleText, exampleTranslation, exampleAudioUrl } = letter;
  const recording = getBeginnerAlphabetAudioUri(letter);
  const tracks: CommonAudioFileTrack[] = [];
  if (recording) {
    tracks.push({
      id: `alphabet:${id}:letter`,
      kind: 'audio',
      title: displayText,
      subtitle: pronunciationGuide,
      sourceUri: recording,
    });
  }
  if (exampleAudioUrl) {
    tracks.push({
      id: `alphabet:${id}:example`,
      kind: 'audio',
      title: exampleText,
      subtitle: exampleTranslation,
      sourceUri: exampleAudioUrl,
      // Within a release the recording stays, whatever its address.
      sourceHash: releaseId,
    });
  }
  return tracks;
}

function DetailSection({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View style={styles.card}>
      <Heading style={styles.title}>{title}</Heading>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { ...wideColumn, gap: spacing.card, padding: spacing.page },
  card: { ...cardFrame, gap: spacing.group, padding: spacing.page },
  letterCard: { flexDirection: 'row', alignItems: 'center', gap: spacing.page, paddingLeft: spacing.section },
  texts: { flex: 1, alignItems: 'flex-start', gap: spacing.inline },
  letter: { fontSize: 64, lineHeight: 76, fontWeight: '700', color: colors.greenHouse },
  category: {
    ...typography.label,
    paddingHorizontal: 10,
    paddingVertical: 3,
    borderRadius: radii.full,
    overflow: 'hidden',
    fontWeight: '600',
    color: colors.greenQuiet,
    backgroundColor: colors.greenMist,
  },
  title: { ...typography.cardTitle, fontWeight: '700', color: colors.greenHouse },
  guide: { fontSize: 15, lineHeight: 25, color: colors.espresso },
  example: { flexDirection: 'row', alignItems: 'center', gap: spacing.card },
  word: { fontSize: 24, lineHeight: 32, fontWeight: '700', color: colors.greenHouse },
  meaning: { ...typography.body, color: colors.espressoSoft },
});
