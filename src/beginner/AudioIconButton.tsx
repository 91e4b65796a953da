import Pause from 'lucide-react-native/icons/pause';
import Volume2 from 'lucide-react-native/icons/volume-2';
import { Pressable, StyleSheet } from 'react-native';
import type { CommonAudioPlayerController } from '@/audio/useCommonAudioPlayer';
import { colors, controlSizes, radii } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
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
    <Pressable
      role="button"
      aria-label={disabled ? `${label}，暂无音频` : label}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={() => void toggleTrack(player, trackId)}
      style={({ pressed }) => [
        styles.button,
        isHero && styles.hero,
        disabled && styles.disabled,
        pressed && styles.pressed,
      ]}
    >
      <Icon
        glyph={isTrackPlaying(player, trackId) ? Pause : Volume2}
        size={isHero ? 26 : 20}
        color={isHero ? colors.foam : colors.greenHouse}
      />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    width: controlSizes.primary,
    height: controlSizes.primary,
    borderRadius: radii.full,
    backgroundColor: colors.greenMist,
  },
  hero: { width: 60, height: 60, backgroundColor: colors.greenQuiet },
  disabled: { opacity: 0.4 },
  pressed: { transform: [{ scale: 0.95 }] },
});
