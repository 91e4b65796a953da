import { type ReactElement, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CommonAudioFileTrack } from '@/audio/commonAudioTracks';
import { PageAudioResourceGate } from '@/audio/PageAudioResourceGate';
import type { PageAudioGateMode } from '@/audio/pageAudioWindows';
import { useCommonAudioPlayer } from '@/audio/useCommonAudioPlayer';
import { usePreparedPageAudioTracks } from '@/audio/usePreparedPageAudioTracks';
import { FollowReadingEvaluationSheet, useLearningPlayer } from '@/reading';
import { useAsker } from '@/session/asker';
import { beginnerVillageCacheKey, keepBeginnerDialogue } from '@/storage/beginnerVillageCache';
import type { BeginnerUtterance } from '../beginnerVillageRecords';
import { isTrackPlaying, toggleTrack } from '../playTrack';
import { SentenceCard } from './SentenceCard';
import { useSentenceFavoriteChange } from './sentenceQueries';
import { useOwnRecording } from './useOwnRecording';

type SentencePracticeProps = {
  /** Names the list of sentences: the dialogue, or the favourites. */
  listId: string;
  sentences: BeginnerUtterance[];
  /** Not known yet: nothing can be saved or removed. */
  favoriteIds: string[] | undefined;
  /** Whether the page waits for all recordings, or for a first one. */
  gateMode: PageAudioGateMode;
  /** Asks for the sentences again, for fresh addresses of their recordings. */
  onRefresh: () => Promise<unknown>;
  children: (
    renderSentence: (sentence: BeginnerUtterance, topic?: string | null) => ReactElement,
  ) => ReactElement;
};

/** Sentences to hear, look up, keep and read aloud. */
export function SentencePractice({
  listId,
  sentences,
  favoriteIds,
  gateMode,
  onRefresh,
  children,
}: SentencePracticeProps) {
  const { accessToken, userId } = useAsker();
  const favorite = useSentenceFavoriteChange();
  const ownRecording = useOwnRecording();

  const prepared = usePreparedPageAudioTracks(buildTracks(sentences), accessToken);
  const speaker = useLearningPlayer({ tracks: prepared.tracks, autoAdvanceEnabled: false }, onRefresh);

  // The sheet keeps its sentence while it slides away.
  const [isFollowReading, setIsFollowReading] = useState(false);
  const [readSentence, setReadSentence] = useState<BeginnerUtterance>();
  const cueTrackId = `beginner-follow:${readSentence?.id}`;
  const original = prepared.tracks.find(({ id }) => id === getTrackId(readSentence));
  const cue = useCommonAudioPlayer({
    tracks: isFollowReading && original ? [{ ...original, id: cueTrackId }] : [],
    autoAdvanceEnabled: false,
    playlistEnabled: false,
  });

  function followRead(sentence: BeginnerUtterance) {
    void speaker.pause();
    ownRecording.forget();
    setReadSentence(sentence);
    setIsFollowReading(true);
    // The list of recordings will look for the original there.
    void keepBeginnerDialogue(beginnerVillageCacheKey(userId), listId, { utterances: sentences });
  }

  const renderSentence = (sentence: BeginnerUtterance, topic?: string | null) => {
    const trackId = getTrackId(sentence);
    const isFavorite = favoriteIds?.includes(sentence.id) ?? false;
    return (
      <SentenceCard
        key={sentence.id}
        sentence={sentence}
        topic={topic}
        favorite={{
          isFavorite,
          isKnown: favoriteIds !== undefined,
          isChanging: favorite.changingId === sentence.id,
          onPress: () => favorite.change(sentence.id, !isFavorite),
        }}
        isPlaying={isTrackPlaying(speaker, trackId)}
        isLoading={speaker.isLoading && speaker.activeTrack?.id === trackId}
        onTogglePlayback={() => {
          void ownRecording.pause();
          void toggleTrack(speaker, trackId);
        }}
        onFollowRead={() => followRead(sentence)}
        ownRecording={{
          isPlaying: ownRecording.playingId === sentence.id,
          isSought: ownRecording.soughtId === sentence.id,
          isLocked: ownRecording.soughtId !== undefined,
          onPress: () => ownRecording.toggle(sentence),
        }}
      />
    );
  };

  return (
    <View style={styles.fill}>
      <PageAudioResourceGate items={prepared.items} manager={prepared.manager} mode={gateMode}>
        {children(renderSentence)}
        <FollowReadingEvaluationSheet
          open={isFollowReading}
          activeTarget={
            readSentence
              ? {
                  id: `beginnerSentence:${readSentence.id}`,
                  targetType: 'beginnerSentence',
                  targetId: readSentence.id,
                  segmentIndex: 0,
                  sourceHash: readSentence.sourceHash,
                  russianText: readSentence.russianText,
                  chineseText: readSentence.chineseText,
                  trackId: cueTrackId,
                }
              : null
          }
          isCueSegmentPlaybackActive={cue.isPlaying}
          isCueSegmentPlaybackPending={cue.isLoading}
          cueSegmentPlaybackError={cue.errorMessage}
          onPlayCueSegment={() => toggleTrack(cue, cueTrackId)}
          onClose={() => {
            void cue.stop();
            setIsFollowReading(false);
          }}
        />
      </PageAudioResourceGate>
    </View>
  );
}

const getTrackId = (sentence: BeginnerUtterance | undefined) => `beginner:${sentence?.id}`;

function buildTracks(sentences: BeginnerUtterance[]): CommonAudioFileTrack[] {
  return sentences.flatMap((sentence): CommonAudioFileTrack[] => {
    const { russianText, chineseText, audioUrl, sourceHash } = sentence;
    if (!audioUrl) return [];
    return [
      {
        id: getTrackId(sentence),
        kind: 'audio',
        title: russianText,
        subtitle: chineseText,
        sourceUri: audioUrl,
        sourceHash,
      },
    ];
  });
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
