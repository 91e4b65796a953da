import { useEffect, useState } from 'react';
import type {
  LayoutChangeEvent,
  NativeScrollEvent,
  NativeSyntheticEvent,
  ScrollView,
  View,
} from 'react-native';

import { getArticleAutoScrollOffset } from './getArticleAutoScrollOffset';

const TOP_INSET = 20;
/** Where the player lies over the text. */
const BOTTOM_INSET = 210;
/** So long after the last movement, a scroll has come to its end. */
const SCROLL_SETTLES_MS = 250;

/**
 * Scrolls to each segment as it begins to be spoken, once: the learner may look elsewhere then. What it gives goes
 * to the scroll view, to the view around all its content and to the view of each segment.
 */
export function useSpokenSegmentInView(spokenSegmentIndex: number | undefined) {
  const [follower] = useState(createFollower);
  useEffect(() => follower.follow(spokenSegmentIndex), [follower, spokenSegmentIndex]);
  return follower;
}

/** Measures at the moment of scrolling: a browser doesn't tell of views that others have pushed down. */
function createFollower() {
  const segments = new Map<number, View>();
  let scrollView: ScrollView | null = null;
  let content: View | null = null;
  let scrollY = 0;
  let viewportHeight = 0;
  let lastMovedAt = 0;
  let followedIndex: number | undefined;
  let nextIndex: number | undefined;

  /** Whether a scroll made here is still under way. */
  const isMoving = () => Date.now() - lastMovedAt < SCROLL_SETTLES_MS;

  function followNext() {
    const segment = nextIndex === undefined ? undefined : segments.get(nextIndex);
    if (!segment || !content || viewportHeight <= 0) return;
    followedIndex = nextIndex;
    nextIndex = undefined;
    segment.measureLayout(content, (_left, anchorY, _width, anchorHeight) => {
      const insets = { topInset: TOP_INSET, bottomInset: BOTTOM_INSET };
      const y = isMoving()
        ? Math.max(0, anchorY - TOP_INSET) // What is in sight now would soon be out of it.
        : getArticleAutoScrollOffset({ anchorY, anchorHeight, scrollY, viewportHeight, ...insets });
      if (y === null) return;
      lastMovedAt = Date.now();
      scrollView?.scrollTo({ y, animated: true });
    });
  }

  return {
    follow(segmentIndex: number | undefined) {
      nextIndex = segmentIndex === followedIndex ? undefined : segmentIndex;
      followNext();
    },
    scrollViewProps: {
      ref: (view: ScrollView | null) => void (scrollView = view),
      onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
        scrollY = nativeEvent.contentOffset.y;
        if (isMoving()) lastMovedAt = Date.now();
      },
      onLayout({ nativeEvent }: LayoutChangeEvent) {
        viewportHeight = nativeEvent.layout.height;
        followNext();
      },
      scrollEventThrottle: 16,
    },
    contentRef: (view: View | null) => void (content = view),
    /** A long text is drawn bit by bit: the segment may come later than its turn. */
    onSegmentView(segmentIndex: number, view: View | null) {
      if (view) segments.set(segmentIndex, view);
      else segments.delete(segmentIndex);
      if (view && segmentIndex === nextIndex) followNext();
    },
  };
}
