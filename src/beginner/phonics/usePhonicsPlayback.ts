import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { CommonAudioFileTrack } from '@/audio/commonAudioTracks';
import { useHasStayed } from '@/audio/useHasStayed';
import { usePreparedPageAudioTracks } from '@/audio/usePreparedPageAudioTracks';
import { useLearningPlayer } from '@/reading';
import { useAsker } from '@/session/asker';
import {
  createPhonicsAutoplayPlan,
  createPhonicsPlaybackPlan,
  type PhonicsPlaybackPlan,
  type PhonicsPlaybackUnit,
} from './phonicsPlayback';

/** Plays single units and whole rows. `onRefresh` asks for the rows again, for fresh addresses. */
export function usePhonicsPlayback(
  rows: PhonicsPlaybackUnit[][],
  releaseId: string,
  onRefresh: () => Promise<unknown>,
) {
  const { accessToken } = useAsker();
  const [plan, setPlan] = useState<PhonicsPlaybackPlan>();
  const allTracks = buildTracks(rows, releaseId);

  // The player's list is the plan: it plays to the end of that, and never into the next row.
  const planned = (plan?.units ?? []).flatMap(
    ({ trackId }) => allTracks.find(({ id }) => id === trackId) ?? [],
  );
  const prepared = usePreparedPageAudioTracks(allTracks, accessToken, planned);
  const { tracks } = prepared;
  const player = useLearningPlayer({ tracks }, onRefresh);
  // The operations stay the same, the player is another one at every tick: all rows would be drawn with it.
  const { activeTrack, isPlaying, isLoading, errorMessage, currentTime, duration, pause } = player;

  const begin = useEffectEvent(({ units }: PhonicsPlaybackPlan) => {
    const trackId = units[0]!.trackId;
    // It may be the one that has just been heard.
    void (activeTrack?.id === trackId ? player.playFrom(0) : player.playTrack(trackId));
  });
  useEffect(() => {
    if (plan) begin(plan);
  }, [plan]);

  const autoplayedReleaseId = useRef<string>(undefined);
  const hasStayed = useHasStayed(releaseId);
  const autoplay = useEffectEvent(() => {
    if (hasStayed()) setPlan(createPhonicsAutoplayPlan(rows));
  });
  const hasRows = rows.length > 0;
  useEffect(() => {
    if (!hasRows || autoplayedReleaseId.current === releaseId) return;
    autoplayedReleaseId.current = releaseId;
    autoplay();
  }, [hasRows, releaseId]);

  const isSequence = plan?.mode === 'sequence';
  const highlightedTrackId = activeTrack?.id;
  const isRunning = isSequence && errorMessage === null && (isPlaying || isLoading);
  const hasEnded =
    isSequence &&
    !isRunning &&
    activeTrack?.id === tracks.at(-1)?.id &&
    duration > 0 &&
    currentTime >= duration;

  return {
    items: prepared.items,
    manager: prepared.manager,
    errorMessage,
    highlightedTrackId,
    /** Of the row that is being played through: its last unit. */
    runningTrackId: isRunning ? plan.units.at(-1)?.trackId : undefined,
    playUnit: (rowUnits: PhonicsPlaybackUnit[], trackId: string) =>
      setPlan(createPhonicsPlaybackPlan(rowUnits, { type: 'single', trackId })),
    /** A row that was played to its end begins again. */
    playRow: (rowUnits: PhonicsPlaybackUnit[]) =>
      setPlan(
        createPhonicsPlaybackPlan(rowUnits, {
          type: 'sequence',
          highlightedTrackId: hasEnded ? undefined : highlightedTrackId,
        }),
      ),
    pause: () => void pause(),
  };
}

function buildTracks(rows: PhonicsPlaybackUnit[][], releaseId: string): CommonAudioFileTrack[] {
  return rows.flat().flatMap(({ trackId, text, field, sourceUri }): CommonAudioFileTrack[] => {
    if (!sourceUri) return [];
    const track = { id: trackId, title: text, subtitle: field, sourceUri, downloadFirst: true };
    // Within a release the recording stays, though its address may be signed anew each time.
    return [{ ...track, kind: 'audio', sourceHash: releaseId }];
  });
}
