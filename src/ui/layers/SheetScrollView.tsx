import {
  BottomSheetScrollView,
  type BottomSheetScrollViewMethods,
  createBottomSheetScrollableComponent,
  SCROLLABLE_TYPE,
} from '@gorhom/bottom-sheet';
import { type ComponentProps, useState } from 'react';
import { KeyboardAwareScrollView, KeyboardStickyView } from 'react-native-keyboard-controller';
import Animated from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { spacing } from '../designTokens';
import type { SheetScrollViewProps } from './SheetScrollView.types';

type KeyboardAwareProps = ComponentProps<typeof KeyboardAwareScrollView>;

const KeyboardAwareSheetScrollView = createBottomSheetScrollableComponent<
  BottomSheetScrollViewMethods,
  KeyboardAwareProps
>(SCROLLABLE_TYPE.SCROLLVIEW, Animated.createAnimatedComponent(KeyboardAwareScrollView));

export function SheetScrollView({ footer, ...page }: SheetScrollViewProps) {
  const { bottom } = useSafeAreaInsets();
  const [footerHeight, setFooterHeight] = useState(0);
  if (footer === undefined) return <BottomSheetScrollView {...page} />;
  return (
    <>
      <KeyboardAwareSheetScrollView
        {...(page as KeyboardAwareProps)}
        // The other mode puts a view around the scroll view, where the sheet's gestures don't find it.
        mode="layout"
        bottomOffset={footerHeight - bottom + spacing.page}
      />
      <KeyboardStickyView
        // What the footer keeps free for the phone's own bar goes below the keyboard's upper edge.
        offset={{ opened: bottom }}
        onLayout={({ nativeEvent }) => setFooterHeight(nativeEvent.layout.height)}
      >
        {footer}
      </KeyboardStickyView>
    </>
  );
}
