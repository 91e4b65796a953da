import { type ReactNode, useEffect, useRef } from 'react';
import { type NativeScrollEvent, ScrollView, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { spacing } from '@/ui/designTokens';
import { wideColumn } from '@/ui/pageStyles';

/** Several changes at once are followed by one scroll. */
const SCROLL_DELAY_MS = 80;
const NEAR_END = 120;
/** For what floats over the list: the choice of the mode above, the microphone and notices below. */
const ROOM_ABOVE = 76;
const ROOM_BELOW = 174;

type MessageListProps = {
  /** Changes with the last message. */
  lastKey: string;
  children: ReactNode;
};

/** Follows the conversation. Who reads further up is only brought back by a new message. */
export function MessageList({ lastKey, children }: MessageListProps) {
  const { bottom } = useSafeAreaInsets();
  const list = useRef<ScrollView>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const isNearEnd = useRef(true);

  const scrollToEnd = () => {
    clearTimeout(timer.current);
    timer.current = setTimeout(() => list.current?.scrollToEnd({ animated: true }), SCROLL_DELAY_MS);
  };
  const notePlace = ({ contentOffset, contentSize, layoutMeasurement }: NativeScrollEvent) => {
    isNearEnd.current = contentSize.height - layoutMeasurement.height - contentOffset.y < NEAR_END;
  };
  useEffect(() => {
    scrollToEnd();
    return () => clearTimeout(timer.current);
  }, [lastKey]);

  return (
    <ScrollView
      ref={list}
      showsVerticalScrollIndicator={false}
      scrollEventThrottle={100}
      onScroll={({ nativeEvent }) => notePlace(nativeEvent)}
      onContentSizeChange={() => isNearEnd.current && scrollToEnd()}
      contentContainerStyle={[styles.content, { paddingBottom: ROOM_BELOW + bottom }]}
    >
      {children}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  content: { ...wideColumn, gap: spacing.card, paddingTop: ROOM_ABOVE, paddingHorizontal: spacing.page },
});
