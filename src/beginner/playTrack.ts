import type { CommonAudioPlayerController } from '@/audio/useCommonAudioPlayer';

type Player = Pick<
  CommonAudioPlayerController,
  'activeTrack' | 'isPlaying' | 'isLoading' | 'play' | 'playTrack' | 'pause'
>;

export const isTrackPlaying = ({ activeTrack, isPlaying }: Player, trackId: string) =>
  isPlaying && activeTrack?.id === trackId;

/** Pauses the track where it plays or is about to; else it begins, or goes on where it was paused. */
export async function toggleTrack(player: Player, trackId: string): Promise<void> {
  const { activeTrack, isPlaying, isLoading } = player;
  if (activeTrack?.id !== trackId) await player.playTrack(trackId);
  else if (isPlaying || isLoading) await player.pause();
  else await player.play();
}
