/*
 * Shows a card with a title, optional content and up to two buttons above a dimmed screen. The
 * owner holds the open state: while `visible` is true, the content is mounted in a `Layer`, and
 * presses beside the card, going back and the buttons only call the owner's functions. Nothing
 * here changes `visible`, so an action that should also close the dialog has to do so in its own
 * `onPress`.
 */
import type { ReactNode } from 'react';
import { Pressable, ScrollView, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { AppButton, type AppButtonTone } from '../AppButton';
import { colors, radii, spacing, typography } from '../designTokens';
import { Heading } from '../text/Heading';
import { KeyboardRoom } from './KeyboardRoom';
import { Layer } from './LayerHost';

/**
 * The least distance between the card and the screen's edges.
 */
const SCREEN_INSET = 18;

/**
 * One button. Its fields are spread onto `AppButton`, so a field added here reaches the button as
 * a prop.
 */
export type AppDialogAction = {
  label: string;
  onPress: () => void;
  disabled?: boolean;
  leftIcon?: ReactNode;
  /**
   * Without it the secondary button gets "secondary", and the primary one whatever `AppButton`
   * uses by default.
   */
  tone?: AppButtonTone;
};

export type AppDialogProps = {
  visible: boolean;
  /** The learner pressed beside the card or went back. The dialog never closes itself: change `visible`. */
  onClose: () => void;
  /** False where a press by mistake would lose something: then only the buttons and going back lead out. */
  closesOnOutsidePress?: boolean;
  /**
   * Shown as the heading, and also the dialog's name for a screen reader.
   */
  title: string;
  /**
   * An empty string counts as none, here and for `badge`, so no empty line takes up a gap.
   */
  body?: string;
  badge?: string;
  /** Above the title. */
  icon?: ReactNode;
  /**
   * Below the body, in the same scrolling area; the buttons stay outside it.
   */
  children?: ReactNode;
  primaryAction?: AppDialogAction;
  secondaryAction?: AppDialogAction;
  /**
   * Picks the style of the same name, so a new value needs an entry in `styles` as well.
   */
  placement?: 'center' | 'bottom';
  /**
   * Comes after the card's own style and so wins over it.
   */
  cardStyle?: StyleProp<ViewStyle>;
};

export function AppDialog({ visible, ...dialog }: AppDialogProps) {
  // Unmounts the content, so state held within `children` is lost when the dialog closes.
  if (!visible) return null;
  return (
    <Layer kind="dialog" onBack={dialog.onClose}>
      <DialogContent {...dialog} />
    </Layer>
  );
}

/**
 * Apart from `AppDialog` so that its hooks run only while the dialog is shown.
 */
function DialogContent({
  onClose,
  closesOnOutsidePress = true,
  title,
  body,
  badge,
  icon,
  children,
  primaryAction,
  secondaryAction,
  placement = 'center',
  cardStyle,
}: Omit<AppDialogProps, 'visible'>) {
  const { top, bottom } = useSafeAreaInsets();
  // The larger one counts, not the sum: a top inset of 47 gives 47, a bottom inset of 0 gives 18.
  const insets = { paddingTop: Math.max(SCREEN_INSET, top), paddingBottom: Math.max(SCREEN_INSET, bottom) };

  // The overlay comes first, so the card is drawn above it. The full-size `screen` view takes no
  // touches itself ("box-none"), which lets a press beside the card reach the overlay; without
  // that, pressing outside would do nothing. The overlay is hidden from screen readers and the tab
  // order. The secondary tone stands after the spread, since an undefined `tone` in the action
  // would otherwise replace the default.
  return (
    <>
      <Pressable
        aria-hidden
        tabIndex={-1}
        onPress={closesOnOutsidePress ? onClose : undefined}
        style={styles.overlay}
      />
      <KeyboardRoom isLayer>
        <View style={[styles.screen, styles[placement], insets]}>
          <View role="dialog" aria-modal aria-label={title} style={[styles.card, cardStyle]}>
            {badge ? <Text style={styles.badge}>{badge}</Text> : null}
            <ScrollView
              keyboardShouldPersistTaps="handled"
              style={styles.scroll}
              contentContainerStyle={styles.texts}
            >
              {icon}
              <Heading style={styles.title}>{title}</Heading>
              {body ? <Text style={styles.body}>{body}</Text> : null}
              {children}
            </ScrollView>
            {primaryAction || secondaryAction ? (
              <View style={styles.actions}>
                {secondaryAction && (
                  <AppButton
                    flex
                    size="compact"
                    {...secondaryAction}
                    tone={secondaryAction.tone ?? 'secondary'}
                  />
                )}
                {primaryAction && <AppButton flex {...primaryAction} />}
              </View>
            ) : null}
          </View>
        </View>
      </KeyboardRoom>
    </>
  );
}

/**
 * `card` and `scroll` both have to shrink: if either kept its full height, a long text would push
 * the buttons off the screen.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', paddingHorizontal: SCREEN_INSET, pointerEvents: 'box-none' },
  center: { justifyContent: 'center' },
  bottom: { justifyContent: 'flex-end' },
  overlay: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0,0,0,0.34)' },
  card: {
    width: '100%',
    maxWidth: 430,
    flexShrink: 1,
    gap: spacing.page,
    padding: spacing.section,
    backgroundColor: colors.foam,
    borderColor: 'rgba(30,57,50,0.10)',
    borderRadius: radii.sheet,
    borderWidth: 1,
    shadowColor: 'rgba(30,57,50,0.24)',
    shadowOffset: { width: 0, height: 8 },
    shadowOpacity: 0.55,
    shadowRadius: 18,
    elevation: 2,
  },
  badge: {
    alignSelf: 'flex-start',
    overflow: 'hidden',
    paddingHorizontal: 10,
    paddingVertical: 5,
    backgroundColor: colors.greenMist,
    borderColor: 'rgba(0,117,74,0.16)',
    borderRadius: radii.full,
    borderWidth: 1,
    color: colors.greenQuiet,
    fontSize: 12,
    fontWeight: '900',
    lineHeight: 16,
  },
  // A long text scrolls; the buttons stay in sight.
  scroll: { flexGrow: 0, flexShrink: 1 },
  texts: { gap: spacing.group },
  title: { ...typography.sectionTitle, color: colors.greenHouse, fontWeight: 'bold' },
  body: { ...typography.body, color: colors.espressoSoft, fontWeight: '400' },
  actions: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
});
