import type { CommonAudioPlayerController } from '@/audio/useCommonAudioPlayer';

type Player = Pick<
  CommonAudioPlayerController,
  'activeTrack' | 'isPlaying' | 'isLoading' | 'playTrack' | 'pause'
>;

export const isTrackPlaying = ({ activeTrack, isPlaying }: Player, trackId: string) =>
  isPlaying && activeTrack?.id === trackId;

/** Pauses the track where it plays or is about to; else it begins, or goes on where it was paused. */
export async function toggleTrack(player: Player, trackId: string): Promise<void> {
  const { activeTrack, isPlaying, isLoading } = player;
  const isActive = activeTrack?.id === trackId;
  await (isActive && (isPlaying || isLoading) ? player.pause() : player.playTrack(trackId));
}
