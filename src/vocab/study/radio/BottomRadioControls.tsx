/*
 * Draws the radio's floating bar at the bottom of the screen: back, play or pause, forward, a
 * favourite button and the loop switch, over a fade that covers what scrolls behind. It keeps no
 * state of its own. What is playing, loading or looping comes in as props, and each tap goes out
 * through a callback, so the bar changes only when its parent passes new props.
 */
import type { LucideIcon } from 'lucide-react-native';
import ListMusic from 'lucide-react-native/icons/list-music';
import Repeat1 from 'lucide-react-native/icons/repeat-1';
import SkipBack from 'lucide-react-native/icons/skip-back';
import SkipForward from 'lucide-react-native/icons/skip-forward';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { AudioPlayButton } from '@/audio/AudioPlayButton';
import { colors, pressedLooks, radii, shadows, spacing } from '@/ui/designTokens';
import { EdgeFade } from '@/ui/EdgeFade';
import { IconButton } from '@/ui/IconButton';
import { STUDY_COLUMN_WIDTH } from '../studyColumn';

/**
 * Only the fade is measured with this. The bar takes its real height from its buttons, padding and
 * border, so a change to those needs a new number here.
 */
const BAR_HEIGHT = 66;

type BottomRadioControlsProps = {
  isPlaying: boolean;
  isLoading: boolean;
  /**
   * The mode that is on now, not the one a tap leads to. It picks the glyph, the fill and the
   * spoken label together.
   */
  isLooping: boolean;
  favoriteButton: ReactNode;
  onPrevious: () => void;
  onPlayOrPause: () => void;
  onNext: () => void;
  onToggleLoop: () => void;
};

export function BottomRadioControls({
  isPlaying,
  isLoading,
  isLooping,
  favoriteButton,
  onPrevious,
  onPlayOrPause,
  onNext,
  onToggleLoop,
}: BottomRadioControlsProps) {
  // Both the fade and the bar add the inset. With an inset of 34 the bar begins 34 plus the card
  // spacing above the bottom edge, and the fade reaches up by BAR_HEIGHT more, to the bar's top.
  const { bottom } = useSafeAreaInsets();
  return (
    <>
      <EdgeFade edge="bottom" height={bottom + spacing.card + BAR_HEIGHT} />
      <View style={[styles.room, { bottom: spacing.card + bottom }]}>
        <View style={styles.bar}>
          <ControlButton glyph={SkipBack} label="上一词" onPress={onPrevious} />
          <AudioPlayButton
            size={48}
            iconSize={22}
            isPlaying={isPlaying}
            isLoading={isLoading}
            onPress={onPlayOrPause}
          />
          <ControlButton glyph={SkipForward} label="下一词" onPress={onNext} />
          {favoriteButton}
          <ControlButton
            glyph={isLooping ? Repeat1 : ListMusic}
            label={isLooping ? '当前循环当前词，点按切换顺序列表' : '当前顺序列表，点按循环当前词'}
            isFilled={isLooping}
            onPress={onToggleLoop}
          />
        </View>
      </View>
    </>
  );
}

type ControlButtonProps = { glyph: LucideIcon; label: string; isFilled?: boolean; onPress: () => void };

function ControlButton({ isFilled = false, ...button }: ControlButtonProps) {
  return (
    <IconButton
      {...button}
      look={isFilled ? 'filled' : 'raised'}
      style={shadows.card}
      pressedLook={pressedLooks.sunk}
    />
  );
}

/**
 * The room spans the page while the bar stops at the column's width. With box-none, touches beside
 * the bar reach the scrolling content underneath.
 */
const styles = StyleSheet.create({
  room: {
    position: 'absolute',
    left: spacing.page,
    right: spacing.page,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    width: '100%',
    maxWidth: STUDY_COLUMN_WIDTH,
    padding: spacing.group,
    paddingHorizontal: spacing.card,
    backgroundColor: colors.foam,
    borderColor: colors.clayLine,
    borderRadius: radii.full,
    borderWidth: 1,
    ...shadows.control,
  },
});
