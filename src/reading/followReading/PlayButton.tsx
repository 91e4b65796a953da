import Pause from 'lucide-react-native/icons/pause';
import Play from 'lucide-react-native/icons/play';
import { AppButton } from '@/ui/AppButton';
import { colors, spacing } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';

type PlayButtonProps = {
  /** "原文" or "我的录音". */
  name: string;
  isPlaying: boolean;
  isLoading: boolean;
  disabled: boolean;
  onPress: () => Promise<unknown>;
};

/** Two of them stand side by side: the speaker and the learner. */
export function PlayButton({ name, isPlaying, isLoading, disabled, onPress }: PlayButtonProps) {
  return (
    <AppButton
      flex
      tone="secondary"
      label={`${isPlaying ? '暂停' : '播放'}${name}`}
      leftIcon={<Icon glyph={isPlaying ? Pause : Play} size={18} color={colors.greenHouse} />}
      loading={isLoading}
      disabled={disabled}
      style={{ paddingHorizontal: spacing.group }}
      // Why nothing sounds, the player says.
      onPress={() => void onPress().catch(() => {})}
    />
  );
}
