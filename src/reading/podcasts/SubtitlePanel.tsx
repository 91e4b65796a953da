import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';

import { colors, controlSizes, pressedLooks, radii, shadows } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { ListStatusCard } from '@/ui/lists/ListStatusCard';
import type { PodcastSubtitleCue } from '../readingRecords';
import { getPodcastSubtitleRenderWindow, shouldAnimatePodcastSubtitleFollow } from './podcastCues';
import { SubtitleCue, type SubtitleLook } from './SubtitleCue';
import { watchUserScroll } from './userScroll';

const PANEL_HEIGHT = 440;
const PADDING = 24;
/** Of a cue that has not been drawn yet. */
const ESTIMATED_CUE_HEIGHT = 112;
const OVERSCAN = 4;
/** Below the panel's upper edge, for the cue that is followed. */
const FOLLOWED_CUE_TOP = 154;

type SubtitlePanelProps = SubtitleLook & {
  cues: PodcastSubtitleCue[];
  /** The cue that is spoken, or was last: its number, and its place in the list. */
  activeCueIndex: number | null;
  activeCuePosition: number | null;
  /** Another value brings a learner back who has scrolled away. */
  autoFollowRequestKey: number;
  playbackRate: number;
  onOpenWord: (word: string) => void;
};

/** The lines of an episode. They follow the voice until the learner scrolls them. */
export function SubtitlePanel({
  cues,
  activeCueIndex,
  activeCuePosition,
  autoFollowRequestKey,
  playbackRate,
  onOpenWord,
  ...look
}: SubtitlePanelProps) {
  const scrollView = useRef<ScrollView>(null);
  const activeCue = useRef<View>(null);
  const [scrollY, setScrollY] = useState(0);
  const [heights, setHeights] = useState<ReadonlyMap<number, number>>(new Map());
  const [following, setFollowing] = useState({ isOn: true, requestKey: autoFollowRequestKey });
  if (following.requestKey !== autoFollowRequestKey) {
    setFollowing({ isOn: true, requestKey: autoFollowRequestKey });
  }

  const tops = [PADDING];
  for (const { index } of cues) tops.push(tops.at(-1)! + (heights.get(index) ?? ESTIMATED_CUE_HEIGHT));
  const findRowAt = (y: number) =>
    Math.max(
      0,
      tops.findLastIndex((top) => top <= y),
    );
  const firstInSight = findRowAt(scrollY);
  const lastInSight = findRowAt(scrollY + PANEL_HEIGHT);
  // In rows, not in points: their heights differ.
  const { startIndex, endIndex } = getPodcastSubtitleRenderWindow({
    activeCuePosition: following.isOn ? activeCuePosition : null,
    cueCount: cues.length,
    estimatedCueHeight: 1,
    overscan: OVERSCAN,
    panelHeight: lastInSight - firstInSight,
    scrollY: firstInSight,
  });

  const showActiveCue = useEffectEvent(() => {
    // The cue that is followed is always drawn, so its true place is known.
    activeCue.current?.measure((_left, top) => {
      const y = Math.max(0, top - FOLLOWED_CUE_TOP);
      const isNear = Math.abs(y - scrollY) < PANEL_HEIGHT;
      scrollView.current?.scrollTo({
        y,
        animated: isNear && shouldAnimatePodcastSubtitleFollow(playbackRate),
      });
    });
  });
  const { showTranslations, textSize, fontFamily } = look;
  useLayoutEffect(() => {
    if (following.isOn) showActiveCue();
  }, [activeCueIndex, following, cues, showTranslations, textSize, fontFamily]);

  const rememberHeight = (cueIndex: number, height: number) =>
    setHeights((known) => (known.get(cueIndex) === height ? known : new Map(known).set(cueIndex, height)));

  if (cues.length === 0) {
    return <ListStatusCard title="字幕暂不可用" body="音频可以继续播放，稍后刷新后会重新读取字幕。" />;
  }
  return (
    <View style={styles.panel}>
      <ScrollView
        ref={scrollView}
        tabIndex={0}
        nestedScrollEnabled
        showsVerticalScrollIndicator={false}
        scrollEventThrottle={16}
        onScroll={({ nativeEvent }) => setScrollY(nativeEvent.contentOffset.y)}
        // Rows above may turn out higher or lower than was thought: what is read must not jump.
        maintainVisibleContentPosition={{ minIndexForVisible: 1 }}
        contentContainerStyle={styles.content}
        {...watchUserScroll(() => setFollowing((now) => (now.isOn ? { ...now, isOn: false } : now)))}
      >
        <View style={{ height: tops[startIndex]! - PADDING }} />
        {cues.slice(startIndex, endIndex + 1).map((cue, place) => {
          const position = startIndex + place;
          return (
            <SubtitleCue
              key={cue.index}
              ref={position === activeCuePosition ? activeCue : undefined}
              cue={cue}
              isActive={position === activeCuePosition}
              isInSight={heights.has(cue.index) && position >= firstInSight && position <= lastInSight}
              onOpenWord={onOpenWord}
              onHeight={rememberHeight}
              {...look}
            />
          );
        })}
        <View style={{ height: tops.at(-1)! - tops[endIndex + 1]! }} />
      </ScrollView>
      {activeCuePosition !== null && (
        <ReturnButton
          isNeeded={!following.isOn}
          isAbove={tops[activeCuePosition]! - FOLLOWED_CUE_TOP < scrollY}
          onReturn={() => setFollowing((now) => ({ ...now, isOn: true }))}
        />
      )}
    </View>
  );
}

/** After a touch, a browser presses once more what lies there then: the button stays for that. */
const STAYS_AFTER_TOUCH_MS = 300;

type ReturnButtonProps = { isNeeded: boolean; isAbove: boolean; onReturn: () => void };

/** Acts when it is touched: while the list still moves, the release would only stop it. */
function ReturnButton({ isNeeded, isAbove, onReturn }: ReturnButtonProps) {
  const [isTouched, setIsTouched] = useState(false);
  if (!isNeeded && !isTouched) return null;
  return (
    <Pressable
      role="button"
      aria-label="回到当前字幕"
      onPressIn={() => {
        setIsTouched(true);
        onReturn();
      }}
      onPress={onReturn}
      onPressOut={() => setTimeout(() => setIsTouched(false), STAYS_AFTER_TOUCH_MS)}
      style={({ pressed }) => [styles.return, pressed && styles.pressed]}
    >
      <Icon glyph={isAbove ? ChevronUp : ChevronDown} size={22} color={colors.foam} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  panel: { height: PANEL_HEIGHT },
  content: { paddingVertical: PADDING, paddingHorizontal: 12 },
  return: {
    position: 'absolute',
    right: 12,
    bottom: 12,
    alignItems: 'center',
    justifyContent: 'center',
    width: controlSizes.primary,
    height: controlSizes.primary,
    borderRadius: radii.full,
    backgroundColor: colors.greenQuiet,
    ...shadows.control,
  },
  pressed: pressedLooks.shrunk,
});
