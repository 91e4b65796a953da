import Pause from 'lucide-react-native/icons/pause';
import Volume2 from 'lucide-react-native/icons/volume-2';
import type { CommonAudioPlayerController } from '@/audio/useCommonAudioPlayer';
import { IconButton } from '@/ui/IconButton';
import { isTrackPlaying, toggleTrack } from './playTrack';

type AudioIconButtonProps = {
  label: string;
  player: CommonAudioPlayerController;
  trackId: string;
  disabled?: boolean;
  variant: 'hero' | 'plain';
};

export function AudioIconButton({ label, player, trackId, disabled = false, variant }: AudioIconButtonProps) {
  const isHero = variant === 'hero';
  return (
    <IconButton
      look={isHero ? 'filled' : 'soft'}
      size={isHero ? 60 : undefined}
      icon={{ size: isHero ? 26 : 20 }}
      glyph={isTrackPlaying(player, trackId) ? Pause : Volume2}
      label={disabled ? `${label}，暂无音频` : label}
      disabled={disabled}
      onPress={() => void toggleTrack(player, trackId)}
    />
  );
}
