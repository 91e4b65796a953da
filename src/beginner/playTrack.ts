import type { CommonAudioPlayerController } from '@/audio/useCommonAudioPlayer';

type Player = Pick<CommonAudioPlayerController, 'activeTrack' | 'isPlaying' | 'play' | 'playTrack' | 'pause'>;

export const isTrackPlaying = ({ activeTrack, isPlaying }: Player, trackId: string) =>
  isPlaying && activeTrack?.id === trackId;

/** Pauses the track where it plays; else it begins, or goes on where it was paused. */
export async function toggleTrack(player: Player, trackId: string): Promise<void> {
  if (isTrackPlaying(player, trackId)) await player.pause();
  else if (player.activeTrack?.id === trackId) await player.play();
  else await player.playTrack(trackId);
}
