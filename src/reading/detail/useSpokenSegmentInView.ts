import { useEffect, useLayoutEffect, useState } from 'react';
import type {
  LayoutChangeEvent,
  NativeScrollEvent,
  NativeSyntheticEvent,
  ScrollView,
  View,
} from 'react-native';

import type { ReadingDisplayPreferences } from '../display/readingDisplayPreferences';
import type { SegmentPlace } from '../richText/ReadingBlock';
import { getArticleAutoScrollOffset } from './getArticleAutoScrollOffset';

const TOP_INSET = 20;
/** Where the player lies over the text. */
const BOTTOM_INSET = 210;
/** So long after the last movement, a scroll has come to its end. */
const SCROLL_SETTLES_MS = 250;

/** What moves the text when it changes. */
type TextLayout = Pick<ReadingDisplayPreferences, 'textSize' | 'fontFamily'> & { showTranslations: boolean };

/**
 * Scrolls to each segment as it begins to be spoken, once: the learner may look elsewhere then. One that is higher
 * than the window is followed in parts. What it gives goes to the scroll view, to the view around all its content
 * and to the view of each segment.
 */
export function useSpokenSegmentInView(
  segmentIndex: number | undefined,
  /** Of the spoken word, in its segment. */
  wordIndex: number | undefined,
  { textSize, fontFamily, showTranslations }: TextLayout,
) {
  const [follower] = useState(createFollower);
  useEffect(() => follower.follow(segmentIndex, wordIndex), [follower, segmentIndex, wordIndex]);
  useLayoutEffect(() => follower.keepInSight(), [follower, textSize, fontFamily, showTranslations]);
  return follower;
}

/** What shall be in sight together. */
type Anchor = { anchorY: number; anchorHeight: number; part: number };

/** Measures at the moment of scrolling: a browser doesn't tell of views that others have pushed down. */
function createFollower() {
  const segments = new Map<number, SegmentPlace>();
  let scrollView: ScrollView | null = null;
  let content: View | null = null;
  let scrollY = 0;
  let viewportHeight = 0;
  let lastMovedAt = 0;
  let spoken: { segmentIndex: number; wordIndex: number } | undefined;
  let followed: (Anchor & { segmentIndex: number }) | undefined;

  /** Whether a scroll made here is still under way. */
  const isMoving = () => Date.now() - lastMovedAt < SCROLL_SETTLES_MS;

  function followSpoken() {
    const { segmentIndex = -1, wordIndex = 0 } = spoken ?? {};
    const segment = segments.get(segmentIndex);
    if (!segment || !content || viewportHeight <= 0) return;
    measureAnchor(segment, wordIndex, content, (anchor) => {
      if (followed?.segmentIndex === segmentIndex && followed.part === anchor.part) return;
      followed = { segmentIndex, ...anchor };
      const insets = { topInset: TOP_INSET, bottomInset: BOTTOM_INSET };
      const y = isMoving()
        ? Math.max(0, anchor.anchorY - TOP_INSET) // What is in sight now would soon be out of it.
        : getArticleAutoScrollOffset({ ...anchor, scrollY, viewportHeight, ...insets });
      if (y === null) return;
      lastMovedAt = Date.now();
      scrollView?.scrollTo({ y, animated: true });
    });
  }

  /** The whole block. Of one that is higher than the window the segment, and of such a segment a part. */
  function measureAnchor(
    { block, text, from, to, wordCount }: SegmentPlace,
    wordIndex: number,
    within: View,
    use: (anchor: Anchor) => void,
  ) {
    const roomHeight = viewportHeight - TOP_INSET - BOTTOM_INSET;
    block.measureLayout(within, (_left, anchorY, _width, anchorHeight) => {
      if (!text || anchorHeight <= roomHeight) return use({ anchorY, anchorHeight, part: 0 });
      text.measureLayout(within, (_textLeft, textY, _textWidth, textHeight) => {
        const segmentHeight = (to - from) * textHeight;
        // Half a window, so that the next lines can be seen too.
        const partCount = segmentHeight <= roomHeight ? 1 : Math.ceil((2 * segmentHeight) / roomHeight);
        const partHeight = segmentHeight / partCount;
        const part = Math.min(partCount - 1, Math.floor((wordIndex / Math.max(1, wordCount)) * partCount));
        use({ anchorY: textY + from * textHeight + part * partHeight, anchorHeight: partHeight, part });
      });
    });
  }

  return {
    follow(segmentIndex: number | undefined, wordIndex = 0) {
      spoken = segmentIndex === undefined ? undefined : { segmentIndex, wordIndex };
      followSpoken();
    },
    /** The text has been laid out anew. Who had the spoken words before his eyes has them again. */
    keepInSight() {
      if (!followed) return;
      const { anchorY, anchorHeight } = followed;
      const wasInSight = anchorY + anchorHeight > scrollY && anchorY < scrollY + viewportHeight;
      if (!wasInSight) return;
      followed = undefined;
      followSpoken();
    },
    scrollViewProps: {
      ref: (view: ScrollView | null) => void (scrollView = view),
      onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
        scrollY = nativeEvent.contentOffset.y;
        if (isMoving()) lastMovedAt = Date.now();
      },
      onLayout({ nativeEvent }: LayoutChangeEvent) {
        viewportHeight = nativeEvent.layout.height;
        followSpoken();
      },
      scrollEventThrottle: 16,
    },
    contentRef: (view: View | null) => void (content = view),
    /** A long text is drawn bit by bit: the segment may come later than its turn. */
    onSegmentPlace(segmentIndex: number, place: SegmentPlace | null) {
      if (place) segments.set(segmentIndex, place);
      else segments.delete(segmentIndex);
      if (place && segmentIndex === spoken?.segmentIndex) followSpoken();
    },
  };
}
