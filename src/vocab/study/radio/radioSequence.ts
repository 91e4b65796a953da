import type {
  PlatformAudioPlayer,
  PlatformAudioPlayerStatus,
  PlatformAudioSource,
} from '@/platform/sound/audioPlayer.types';
import { buildVocabAudioSegments, type VocabAudioSegment, vocabStudyDisplayWord } from '../../studyItems';
import type { VocabStudyItem } from '../../vocabRecords';

/** What is heard of a word, one after another. Titles are for the phone's own display of what plays. */
export type RadioTrackSegment = Pick<VocabAudioSegment, 'id' | 'title'>;

export function resolveRadioTrack(word: VocabStudyItem): RadioTrackSegment[] {
  return buildVocabAudioSegments(word).map(({ id, field, title }) => ({
    id,
    title: field === 'display' ? vocabStudyDisplayWord(word) : title,
  }));
}

export type RadioSequenceHandlers = {
  /** Ends the sequence without a word. */
  signal: AbortSignal;
  /** Told before each segment, which may still have to be fetched, and when it has been started. */
  onStatusChange: (status: 'loading' | 'playing') => void;
  waitUntilReady: (segment: RadioTrackSegment) => Promise<string>;
  /** Completes at the segment's end. */
  playPreparedSegment: (segment: RadioTrackSegment, uri: string) => Promise<void>;
};

/** Plays a word through. Answers whether it came to its end; a segment that can't be heard fails it. */
export async function playRadioTrackSequence(
  track: RadioTrackSegment[],
  { signal, onStatusChange, waitUntilReady, playPreparedSegment }: RadioSequenceHandlers,
): Promise<boolean> {
  for (const segment of track) {
    if (signal.aborted) return false;
    onStatusChange('loading');
    const uri = await waitUntilReady(segment);
    if (signal.aborted) return false;
    const ending = playPreparedSegment(segment, uri);
    onStatusChange('playing');
    await ending;
  }
  return !signal.aborted;
}

/** Says which of a player's reports ends a segment. One that comes before any sound is about the segment before. */
export function createRadioSegmentCompletionGate() {
  let hasPlayed = false;
  return ({ playing, didJustFinish }: Pick<PlatformAudioPlayerStatus, 'playing' | 'didJustFinish'>) => {
    hasPlayed ||= playing;
    return hasPlayed && didJustFinish;
  };
}

/** Completes at the source's end, or once nobody wants to hear it any more. Fails when it can't be heard. */
export function playToEnd(
  player: PlatformAudioPlayer,
  source: PlatformAudioSource,
  { rate, signal }: { rate: number; signal: AbortSignal },
): Promise<void> {
  return new Promise((resolve, reject) => {
    player.replace(source);
    const isOver = createRadioSegmentCompletionGate();
    const leave = () => {
      reports.remove();
      signal.removeEventListener('abort', leave);
      resolve();
    };
    const reports = player.addListener('playbackStatusUpdate', (status) => {
      if (status.error) reject(new Error(status.error));
      if (status.error || isOver(status)) leave();
    });
    signal.addEventListener('abort', leave);
    player.setPlaybackRate(rate);
    player.play();
  });
}
