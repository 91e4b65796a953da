import type { LucideIcon } from 'lucide-react-native';
import FastForward from 'lucide-react-native/icons/fast-forward';
import Rewind from 'lucide-react-native/icons/rewind';
import SkipBack from 'lucide-react-native/icons/skip-back';
import SkipForward from 'lucide-react-native/icons/skip-forward';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { describeSelection } from '@/ui/describeSelection';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { AudioPlayButton } from './AudioPlayButton';
import { PlayerIconButton } from './PlayerIconButton';
import type { CommonAudioPlayerController } from './useCommonAudioPlayer';

export type PlayerControlsProps = { player: CommonAudioPlayerController };

type TransportProps = PlayerControlsProps & {
  isCompact?: boolean;
  /** With it, the side buttons move within the recording. */
  seek?: { stepSeconds: number; onSeekBy: (deltaSeconds: number) => void };
};

type SideButton = { glyph: LucideIcon; label: string; onPress: () => void };

/** Back, play, on, and the rate. */
export function PlayerControls({ player, isCompact = false, ...steps }: TransportProps) {
  const { isLoading, isPlaying, rate, capabilities } = player;
  const sides = chooseSideButtons(player, steps);
  const renderSide = (side?: SideButton) =>
    side && (
      <PlayerIconButton
        {...side}
        // While a recording loads, the learner can already say where it shall begin.
        disabled={isLoading && !steps.seek}
        size={isCompact ? 44 : 46}
        iconSize={isCompact ? 20 : 21}
      />
    );

  return (
    <View style={[styles.row, isCompact && styles.compactRow]}>
      {!isCompact && <View style={styles.margin} />}
      {renderSide(sides?.back)}
      <AudioPlayButton
        elevated
        isLoading={isLoading}
        isPlaying={isPlaying}
        // Why speech does not start, the player's status says.
        onPress={() => void (isPlaying ? player.pause() : player.play()).catch(() => {})}
        size={isCompact ? 52 : 56}
        iconSize={isCompact ? 23 : 25}
      />
      {renderSide(sides?.on)}
      <View style={!isCompact && [styles.margin, styles.rateMargin]}>
        {capabilities.canSetRate && (
          <Pressable
            role="button"
            aria-label="切换倍速"
            // For phones. In browsers no button has a value.
            accessibilityValue={{ text: formatRate(rate) }}
            disabled={isLoading}
            onPress={() => void player.cycleRate().catch(() => {})}
            style={[styles.rate, isCompact && styles.compactRate, isLoading && styles.disabled]}
          >
            <Text style={styles.rateText}>{formatRate(rate)}</Text>
          </Pressable>
        )}
      </View>
    </View>
  );
}

function chooseSideButtons(
  player: CommonAudioPlayerController,
  { seek }: Omit<TransportProps, 'player'>,
): { back: SideButton; on: SideButton } | undefined {
  if (seek && player.capabilities.canSeek) {
    const { stepSeconds, onSeekBy } = seek;
    return {
      back: { glyph: Rewind, label: `后退 ${stepSeconds} 秒`, onPress: () => onSeekBy(-stepSeconds) },
      on: { glyph: FastForward, label: `前进 ${stepSeconds} 秒`, onPress: () => onSeekBy(stepSeconds) },
    };
  }
  if (!player.canSwitchTracks) return undefined;
  return {
    back: { glyph: SkipBack, label: '上一条', onPress: () => void player.playPrevious().catch(() => {}) },
    on: { glyph: SkipForward, label: '下一条', onPress: () => void player.playNext().catch(() => {}) },
  };
}

/** Every rate that is offered. */
export function PlaybackRateMenu({ player }: PlayerControlsProps) {
  return (
    <View style={styles.rates}>
      {player.playbackRates.map((rate) => {
        const isChosen = rate === player.rate;
        return (
          <Pressable
            key={rate}
            role="button"
            aria-label={`${rate} 倍速`}
            {...describeSelection(isChosen)}
            disabled={player.isLoading}
            onPress={() => void player.setRate(rate).catch(() => {})}
            style={[styles.rate, isChosen && styles.chosenRate, player.isLoading && styles.disabled]}
          >
            <Text style={[styles.rateText, isChosen && styles.chosenRateText]}>{formatRate(rate)}</Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const formatRate = (rate: number) => `${rate}x`;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: spacing.page },
  // On both sides, so that the play button stands in the middle.
  margin: { flex: 1 },
  rateMargin: { minWidth: 60, alignItems: 'flex-end' },
  compactRow: { flexGrow: 1, gap: spacing.group },
  rate: {
    alignItems: 'center',
    justifyContent: 'center',
    minWidth: 60,
    minHeight: 44,
    paddingHorizontal: spacing.group,
    borderRadius: radii.full,
    backgroundColor: colors.greenMist,
  },
  compactRate: { minWidth: 56 },
  rateText: { ...typography.label, fontWeight: '700', color: colors.greenHouse },
  rates: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: spacing.group },
  chosenRate: { backgroundColor: colors.greenQuiet },
  chosenRateText: { color: colors.foam },
  disabled: { opacity: 0.5 },
});
