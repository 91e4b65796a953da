import { type PropsWithChildren, useEffect, useState } from 'react';
import {
  Animated,
  Easing,
  Platform,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';

import { colors } from '@/ui/designTokens';
import { Layer } from '@/ui/layers/LayerHost';

const SLIDE_MS = 240;
/** A browser scrolls to what is focused, and what slides in is still out of sight then. Phones don't know these. */
const UNSCROLLABLE = { overflowX: 'clip', overflowY: 'clip' } as ViewStyle;

type FullscreenLayerProps = PropsWithChildren<{
  /** What a screen reader calls it. */
  label: string;
  isOpen: boolean;
  onBack: () => void;
}>;

/** Slides in over the whole screen. Sheets that it opens lie above it. */
export function FullscreenLayer({ label, isOpen, onBack, children }: FullscreenLayerProps) {
  const { height } = useWindowDimensions();
  const [openness] = useState(() => new Animated.Value(0));
  const [isShown, setIsShown] = useState(isOpen);
  if (isOpen && !isShown) setIsShown(true);

  useEffect(() => {
    const slide = Animated.timing(openness, {
      toValue: isOpen ? 1 : 0,
      duration: SLIDE_MS,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: Platform.OS !== 'web',
    });
    slide.start(({ finished }) => {
      if (finished && !isOpen) setIsShown(false);
    });
    return () => slide.stop();
  }, [isOpen, openness]);

  if (!isShown) return null;
  const translateY = openness.interpolate({ inputRange: [0, 1], outputRange: [height, 0] });
  return (
    <Layer kind="sheet" onBack={onBack} isLeaving={!isOpen}>
      <View style={[styles.room, UNSCROLLABLE]}>
        <Animated.View
          role="dialog"
          aria-modal
          aria-label={label}
          style={[styles.screen, { transform: [{ translateY }] }]}
        >
          {children}
        </Animated.View>
      </View>
    </Layer>
  );
}

const styles = StyleSheet.create({
  room: { flex: 1 },
  screen: { flex: 1, backgroundColor: colors.foam },
});
