import { useState } from 'react';
import type { LayoutChangeEvent, NativeScrollEvent, NativeSyntheticEvent } from 'react-native';

import { spacing } from '@/ui/designTokens';

/** The card, below the list's upper edge, counts as out of sight a little before it is. */
const OUT_AFTER_PX = spacing.page - 8;

/** Watches whether the card at the top of a list has been scrolled away. */
export function useProgressCard() {
  const [height, setHeight] = useState(0);
  const [isOut, setIsOut] = useState(false);
  return {
    isOut,
    onCardLayout: ({ nativeEvent }: LayoutChangeEvent) => setHeight(nativeEvent.layout.height),
    listProps: {
      scrollEventThrottle: 16,
      onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) =>
        setIsOut(height > 0 && nativeEvent.contentOffset.y >= height + OUT_AFTER_PX),
    },
  };
}
