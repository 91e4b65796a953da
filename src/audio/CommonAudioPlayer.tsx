/*
 * Places a PlayerPanel on a screen, either docked along the bottom edge or folded into a tab at
 * one side that opens to a floating panel. The player comes from the caller inside the panel
 * props; the only state kept here is whether the floating panel is open. That flag drives one
 * shared value between 0 and 1, from which tab and panel both take their opacity and position, so
 * one fades out as the other fades in.
 */
import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors, radii, shadows, spacing } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { withholdInput } from '@/ui/layers/withholdInput';
import { PlayerIconButton } from './PlayerIconButton';
import { PlayerPanel, type PlayerPanelProps } from './PlayerPanel';

type CommonAudioPlayerProps = PlayerPanelProps & {
  /** Along the bottom edge, or floating over the content, from a tab at the left or right edge. */
  mode: 'bottomDock' | 'floatingLeft' | 'floatingRight';
  /** The screen's tab bar lies below. */
  hasTabBar?: boolean;
};

/** Draws a player and drives it; nothing while the player has no track. */
export function CommonAudioPlayer({ mode, hasTabBar = false, ...panel }: CommonAudioPlayerProps) {
  // The key makes a change of side start a new FloatingPlayer, folded again. A missing track is
  // handled inside it, so a panel that was open is still open when the next track comes.
  if (mode !== 'bottomDock') {
    return (
      <FloatingPlayer
        key={mode}
        side={mode === 'floatingLeft' ? 'left' : 'right'}
        {...{ hasTabBar, panel }}
      />
    );
  }
  return panel.player.activeTrack && <DockedPlayer {...{ hasTabBar, panel }} />;
}

type PlacementProps = { hasTabBar: boolean; panel: PlayerPanelProps };

function DockedPlayer({ hasTabBar, panel }: PlacementProps) {
  const { bottom } = useSafeAreaInsets();
  // Without a tab bar the spacer allows for the bottom inset: an inset of 34 gives 20, and an
  // inset of 0 gives 8, since -14 is raised to it.
  return (
    <View style={styles.dock}>
      <PlayerPanel {...panel} />
      <View style={{ height: hasTabBar ? 0 : Math.max(bottom - 14, 8) }} />
    </View>
  );
}

function FloatingPlayer({ side, hasTabBar, panel }: PlacementProps & { side: 'left' | 'right' }) {
  const { bottom } = useSafeAreaInsets();
  const [isExpanded, setIsExpanded] = useState(false);
  const expansion = useSharedValue(0);
  useEffect(() => {
    expansion.set(withTiming(isExpanded ? 1 : 0, { duration: 220, easing: Easing.out(Easing.cubic) }));
  }, [isExpanded, expansion]);
  // At 0 the tab is fully visible in its place; at 1 it is transparent, moved 12 towards its own
  // edge and scaled to 0.92.
  const tabMovement = useAnimatedStyle(() => ({
    opacity: 1 - expansion.get(),
    transform: [
      { translateX: (side === 'left' ? -12 : 12) * expansion.get() },
      { scale: 1 - 0.08 * expansion.get() },
    ],
  }));
  const panelMovement = useAnimatedStyle(() => ({
    opacity: expansion.get(),
    transform: [{ translateY: 26 * (1 - expansion.get()) }, { scale: 0.98 + 0.02 * expansion.get() }],
  }));

  // This return has to stay below the hooks, because React needs the same hooks in the same order
  // on each render.
  if (!panel.player.activeTrack) return null;
  // An inset of 34 puts the tab at 58 and the panel at 46; with a tab bar they sit at 24 and 12.
  const allowance = hasTabBar ? 0 : Math.max(bottom, 12);
  const [inwards, outwards] = side === 'left' ? [ChevronRight, ChevronLeft] : [ChevronLeft, ChevronRight];

  // Both views stay mounted so that they can fade across each other. A transparent view would
  // still take presses, so the one that is out of sight gives them up.
  return (
    <>
      <Animated.View
        {...withholdInput(isExpanded)}
        style={[styles.tab, { bottom: allowance + 24, [side]: 0 }, tabMovement, isExpanded && styles.hidden]}
      >
        <Pressable
          role="button"
          aria-label="展开播放器"
          onPress={() => setIsExpanded(true)}
          style={[styles.tabButton, side === 'left' ? styles.leftTab : styles.rightTab]}
        >
          <Icon glyph={inwards} size={24} color={colors.foam} />
        </Pressable>
      </Animated.View>
      <Animated.View
        {...withholdInput(!isExpanded)}
        style={[styles.panel, { bottom: allowance + 12 }, panelMovement, !isExpanded && styles.hidden]}
      >
        <PlayerPanel
          {...panel}
          trailingItem={
            <PlayerIconButton glyph={outwards} label="收起播放器" onPress={() => setIsExpanded(false)} />
          }
        />
      </Animated.View>
    </>
  );
}

const styles = StyleSheet.create({
  dock: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    left: 0,
    zIndex: 40,
    paddingHorizontal: spacing.page,
    paddingTop: spacing.card,
    paddingBottom: spacing.group,
    borderTopWidth: 1,
    borderTopColor: colors.clayLine,
    backgroundColor: colors.foam,
  },
  tab: { position: 'absolute', zIndex: 40 },
  tabButton: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 48,
    height: 56,
    backgroundColor: colors.greenQuiet,
    ...shadows.control,
  },
  leftTab: { borderTopRightRadius: radii.sheet, borderBottomRightRadius: radii.sheet },
  rightTab: { borderTopLeftRadius: radii.sheet, borderBottomLeftRadius: radii.sheet },
  hidden: { pointerEvents: 'none' },
  panel: {
    position: 'absolute',
    right: 12,
    left: 12,
    zIndex: 40,
    padding: spacing.page,
    borderRadius: radii.sheet,
    backgroundColor: colors.foam,
    ...shadows.control,
  },
});
