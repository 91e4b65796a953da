import X from 'lucide-react-native/icons/x';
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import {
  type ColorValue,
  type StyleProp,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { BottomSheet, type BottomSheetProps, SHEET_HANDLE_HEIGHT } from './BottomSheet';
import { colors, spacing } from '../designTokens';
import { IconButton } from '../IconButton';
import { SheetScrollView } from './SheetScrollView';
import { resolveSheetHeight, type SheetHeight } from './sheetHeight';

/** Of the window, for a sheet that is as high as its content. */
const MAX_FITTED_SHARE = 0.92;

export type AppBottomSheetProps = {
  /** Names it for a screen reader, by what it shows. */
  label: string;
  visible: boolean;
  /** The learner wants it closed: set `visible` to false. */
  onClose: () => void;
  /** Told once for each time the sheet was shown, whatever closed it. */
  onDismiss?: () => void;
  children: ReactNode;
  /** False for content that brings its own scrolling, or needs none. */
  scroll?: boolean;
  /** Where what is shown can change: another key shows it from the top. */
  contentKey?: string;
  /** The first one is the sheet's height; without it the sheet is as high as its content. */
  snapPoints?: readonly SheetHeight[];
  /** The content is at least as high as the sheet. */
  contentFill?: boolean;
  backgroundColor?: ColorValue;
  contentContainerStyle?: StyleProp<ViewStyle>;
  /** The least space below the content. */
  contentBottomPadding?: number;
  /** For a sheet with fields: stays below what scrolls, and above the keyboard. */
  fixedFooter?: ReactNode;
  /** Whether dragging it down, going back and a press outside close it. */
  enablePanDownToClose?: boolean;
};

/** A sheet that rises from the lower edge. What it shows is created when it opens and forgotten when it closes. */
export function AppBottomSheet({ visible, onClose, onDismiss, ...sheet }: AppBottomSheetProps) {
  const [showing, setShowing] = useState({ id: 0, visible, phase: visible ? 'open' : 'gone' });
  if (visible !== showing.visible) {
    const phase = showing.phase === 'open' ? 'leaving' : showing.phase;
    setShowing(visible ? { id: showing.id + 1, visible, phase: 'open' } : { ...showing, visible, phase });
  }
  const { id } = showing;
  const moveTo = (phase: 'leaving' | 'gone') =>
    setShowing((present) => (present.id === id ? { ...present, phase } : present));

  const openId = showing.phase === 'open' ? id : undefined;
  const reportedOpenId = useRef(openId);
  const reportDismissal = useEffectEvent(() => onDismiss?.());
  useEffect(() => {
    if (reportedOpenId.current !== undefined && reportedOpenId.current !== openId) reportDismissal();
    reportedOpenId.current = openId;
  }, [openId]);

  if (showing.phase === 'gone') return null;
  return (
    <OpenSheet
      key={id}
      {...sheet}
      isLeaving={openId === undefined}
      onClose={onClose}
      onDismiss={() => {
        moveTo('leaving');
        onClose();
      }}
      onOutOfSight={() => {
        moveTo('gone');
        // The ref knows better: the library may call this function late, when the sheet is leaving or shown anew.
        if (reportedOpenId.current === id) onClose();
      }}
    />
  );
}

type OpenSheetProps = Omit<AppBottomSheetProps, 'visible' | 'onDismiss'> &
  Required<Pick<BottomSheetProps, 'isLeaving' | 'onDismiss' | 'onOutOfSight'>>;

function OpenSheet({
  label,
  children,
  scroll = true,
  contentKey,
  snapPoints,
  contentFill,
  backgroundColor = colors.ceramic,
  contentContainerStyle,
  contentBottomPadding = 28,
  fixedFooter,
  enablePanDownToClose = true,
  isLeaving,
  onClose,
  onDismiss,
  onOutOfSight,
}: OpenSheetProps) {
  const { height: windowHeight } = useWindowDimensions();
  const { top, bottom } = useSafeAreaInsets();
  const [roomHeight, setRoomHeight] = useState(windowHeight);
  const [contentHeight, setContentHeight] = useState(0);

  const maxHeight = Math.floor(roomHeight - top);
  const { height, isFilled } = resolveSheetHeight({
    snapPoints,
    contentFill,
    windowHeight,
    maxHeight,
  });
  const maxContentHeight =
    Math.min(Math.round(windowHeight * MAX_FITTED_SHARE), maxHeight) - SHEET_HANDLE_HEIGHT;

  const spaceBelow = Math.max(contentBottomPadding, bottom + 20) + (scroll && isFilled ? 50 : 0);
  const block = [styles.block, contentContainerStyle, { paddingBottom: spaceBelow }];

  return (
    <BottomSheet
      label={label}
      height={height ?? contentHeight + SHEET_HANDLE_HEIGHT}
      backgroundColor={backgroundColor}
      hasHandle
      // What fills a fixed height without scrolling brings lists of its own, which a drag must reach.
      isContentDraggable={scroll || !isFilled}
      isLeaving={isLeaving}
      onDismiss={enablePanDownToClose ? onDismiss : undefined}
      onOutOfSight={onOutOfSight}
      onRoomChange={setRoomHeight}
    >
      <CloseButton backgroundColor={backgroundColor} onPress={onClose} />
      <View
        onLayout={({ nativeEvent }) => setContentHeight(Math.ceil(nativeEvent.layout.height))}
        style={height === undefined ? [styles.fitted, { maxHeight: maxContentHeight }] : styles.full}
      >
        {scroll ? (
          <SheetScrollView
            key={contentKey}
            alwaysBounceVertical
            keyboardShouldPersistTaps="handled"
            nestedScrollEnabled
            footer={fixedFooter}
            showsVerticalScrollIndicator={false}
            style={isFilled ? styles.full : styles.shrinking}
            contentContainerStyle={[isFilled && styles.growing, block]}
          >
            {children}
          </SheetScrollView>
        ) : (
          <View style={[isFilled ? styles.full : styles.shrinking, block]}>{children}</View>
        )}
      </View>
    </BottomSheet>
  );
}

type CloseButtonProps = { backgroundColor: ColorValue; onPress: () => void };

/** Its background is seen only where the content scrolls beneath it. */
function CloseButton({ backgroundColor, onPress }: CloseButtonProps) {
  return (
    <IconButton
      look="faint"
      glyph={X}
      icon={{ size: 24 }}
      label="关闭"
      hitSlop={4}
      style={[styles.close, { backgroundColor }]}
      pressedLook={styles.pressed}
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({
  close: { position: 'absolute', top: 3, right: 8, zIndex: 1 },
  pressed: { opacity: 0.55 },
  full: { flex: 1 },
  fitted: { position: 'absolute', top: 0, left: 0, right: 0 },
  shrinking: { flexGrow: 0, flexShrink: 1 },
  growing: { flexGrow: 1 },
  block: { paddingHorizontal: spacing.page, paddingTop: spacing.card },
});
