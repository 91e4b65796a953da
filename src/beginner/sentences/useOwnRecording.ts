/*
 * Keeps at most one sentence's recording in state and lets a button play, pause or drop it. For a
 * sentence not yet held, toggle runs find through the single-flight action; find looks up the
 * history record, resolves its audio uri and stores both. The changed state gives the player a
 * list of one track, and the effect then starts it. For the sentence already held, toggle only
 * pauses or plays from the start.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { useCommonAudioPlayer } from '@/audio/useCommonAudioPlayer';
import { useAsker } from '@/session/asker';
import {
  getFollowReadingHistoryRecordByTarget,
  releaseFollowReadingHistoryAudioUri,
  resolveFollowReadingHistoryAudioUri,
} from '@/storage/followReadingHistory';
import { useAppToast } from '@/ui/layers/AppToast';
import { useSingleFlightAction } from '@/ui/writes/useSingleFlight';
import type { BeginnerUtterance } from '../beginnerVillageRecords';

type BeginnerOwnRecording = { sentence: BeginnerUtterance; uri: string };

/** Plays how the learner last read a sentence aloud, as this device has kept it. */
export function useOwnRecording() {
  const { userId } = useAsker();
  const { showToast } = useAppToast();
  const [recording, setRecording] = useState<BeginnerOwnRecording>();
  const [soughtId, setSoughtId] = useState<string>();
  const { isPending, run } = useSingleFlightAction();

  const { isPlaying, playFrom, pause } = useCommonAudioPlayer({
    tracks: recording ? [buildTrack(recording)] : [],
    autoAdvanceEnabled: false,
    playlistEnabled: false,
  });
  // An effect event sees the latest playFrom without being a dependency. Were playFrom a
  // dependency, a new function from a later render would release the uri and start the sound
  // again.
  const begin = useEffectEvent(() => playFrom(0));
  useEffect(() => {
    if (!recording) return;
    void begin();
    // Runs when another recording, or none, takes this one's place and when the component
    // unmounts, so a uri is held no longer than its recording.
    return () => releaseFollowReadingHistoryAudioUri(recording.uri);
  }, [recording]);

  async function find(sentence: BeginnerUtterance) {
    setSoughtId(sentence.id);
    // Dropping the old recording first releases its uri. If the search then finds nothing or
    // throws, nothing is held, so the next press searches again.
    setRecording(undefined);
    const target = { userId, targetType: 'beginnerSentence', targetId: sentence.id, segmentIndex: 0 };
    try {
      const record = await getFollowReadingHistoryRecordByTarget(target);
      if (!record) return showToast('请先完成这句话的跟读录音。');
      setRecording({ sentence, uri: await resolveFollowReadingHistoryAudioUri({ userId, id: record.id }) });
    } catch {
      showToast('本地录音可能已损坏或被系统移除，请重新跟读录制。', { tone: 'error' });
    }
  }

  return {
    playingId: isPlaying ? recording?.sentence.id : undefined,
    soughtId: isPending ? soughtId : undefined,
    pause,
    /** The next press looks for the recording anew: another one may have taken its place. */
    forget: () => setRecording(undefined),
    toggle(sentence: BeginnerUtterance) {
      if (recording?.sentence.id !== sentence.id) void run(() => find(sentence));
      else void (isPlaying ? pause() : playFrom(0));
    },
  };
}

function buildTrack({ sentence: { id, russianText, chineseText }, uri }: BeginnerOwnRecording) {
  return {
    id: `beginner-recording:${id}`,
    kind: 'audio' as const,
    title: russianText,
    subtitle: chineseText,
    sourceUri: uri,
  };
}
