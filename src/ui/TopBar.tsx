import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import { Fragment, type ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { PlatformStatusBar } from '@/platform/statusBar';
import { colors, controlSizes, radii, spacing, typography } from './designTokens';
import { Heading } from './text/Heading';
import { Icon } from './Icon';
import { useGoBack } from './useGoBack';

/** Without the safe area above it. Content that floats under the bar begins below both. */
export const TOP_BAR_ROW_HEIGHT = 72;

export const topBarTitle = { ...typography.topBar, fontWeight: '600' } as const;

export type TopBarAction = {
  key: string;
  /** Read out, not drawn. */
  label: string;
  icon: ReactNode;
  /** Without it the action is not shown. */
  onPress?: () => void;
  /** It takes no presses for a moment, and looks as before: the bar would flicker. */
  disabled?: boolean;
};

export type TopBarProps = {
  title: string;
  /** An empty one keeps its line free until it is known: the title would jump. Without one the title stands alone. */
  subtitle?: string;
  variant?: 'light' | 'dark';
  /** In place of going back one step. */
  onBack?: () => void;
  actions?: TopBarAction[];
  /** So many are yet to come. Their place stays free: a centred title would jump. */
  awaitedActionCount?: number;
  rightAccessory?: ReactNode;
};

const VARIANTS = {
  light: {
    background: colors.foam,
    line: colors.clayLine,
    title: colors.greenHouse,
    subtitle: colors.espressoSoft,
    textAlign: 'left',
    pressedBack: 'rgba(0,0,0,0.04)',
    pressedAction: 'rgba(0,0,0,0.04)',
    backdrop: colors.foam,
    backdropLine: colors.clayLine,
  },
  dark: {
    background: colors.greenHouse,
    line: colors.greenHouse,
    title: colors.foam,
    subtitle: colors.whiteSoft,
    textAlign: 'center',
    pressedBack: 'rgba(255,255,255,0.1)',
    pressedAction: 'rgba(255,255,255,0.12)',
    backdrop: 'rgba(255,255,255,0.1)',
    backdropLine: 'rgba(255,255,255,0.22)',
  },
} as const;

const DIVIDER_WIDTH = 1;

/** Keeps a line as high as a text; a plain blank would not. */
const NO_BREAK_SPACE = '\u00a0';

/** The row's height is fixed, so its texts grow with the system font only so far. */
const MAX_FONT_SIZE_MULTIPLIER = 1.6;

type Look = (typeof VARIANTS)[keyof typeof VARIANTS];

export function TopBar({
  title,
  subtitle,
  variant = 'light',
  onBack,
  actions = [],
  awaitedActionCount = 0,
  rightAccessory,
}: TopBarProps) {
  const { top } = useSafeAreaInsets();
  const look = VARIANTS[variant];
  const shownActions = actions.filter((action) => action.onPress);
  const needsBalance = variant === 'dark' && shownActions.length === 0 && !rightAccessory;

  return (
    <View
      style={{
        paddingTop: top,
        backgroundColor: look.background,
        borderBottomWidth: 1,
        borderBottomColor: look.line,
      }}
    >
      <PlatformStatusBar style={variant === 'dark' ? 'light' : 'dark'} />
      <View style={styles.row}>
        <BackButton look={look} onBack={onBack} />
        <View style={styles.texts}>
          <Heading
            level={1}
            numberOfLines={1}
            maxFontSizeMultiplier={MAX_FONT_SIZE_MULTIPLIER}
            style={[styles.title, { color: look.title, textAlign: look.textAlign }]}
          >
            {title}
          </Heading>
          {subtitle !== undefined && (
            <Text
              numberOfLines={1}
              maxFontSizeMultiplier={MAX_FONT_SIZE_MULTIPLIER}
              style={[styles.subtitle, { color: look.subtitle, textAlign: look.textAlign }]}
            >
              {subtitle || NO_BREAK_SPACE}
            </Text>
          )}
        </View>
        {rightAccessory}
        {shownActions.length > 0 && <TopBarActions look={look} actions={shownActions} />}
        {needsBalance && (
          <View
            style={awaitedActionCount ? { width: getActionsWidth(awaitedActionCount) } : styles.balance}
          />
        )}
      </View>
    </View>
  );
}

function BackButton({ look, onBack }: { look: Look; onBack?: () => void }) {
  const goBack = useGoBack();
  return (
    <RoundButton
      label="返回"
      pressedFill={look.pressedBack}
      width={controlSizes.primary}
      onPress={onBack ?? goBack}
    >
      <Icon glyph={ChevronLeft} size={22} color={look.title} />
    </RoundButton>
  );
}

const getActionsWidth = (count: number) => count * controlSizes.secondary + (count - 1) * DIVIDER_WIDTH;

/** Two or more stand on one pill, with lines between them. */
function TopBarActions({ look, actions }: { look: Look; actions: TopBarAction[] }) {
  return (
    <View style={styles.actions}>
      {actions.length > 1 && (
        <View style={[styles.backdrop, { backgroundColor: look.backdrop, borderColor: look.backdropLine }]} />
      )}
      {actions.map(({ key, label, icon, onPress, disabled }, place) => (
        <Fragment key={key}>
          {place > 0 && <View style={[styles.divider, { backgroundColor: look.backdropLine }]} />}
          <RoundButton
            label={label}
            pressedFill={look.pressedAction}
            width={controlSizes.secondary}
            disabled={disabled}
            onPress={onPress}
          >
            {icon}
          </RoundButton>
        </Fragment>
      ))}
    </View>
  );
}

type RoundButtonProps = {
  label: string;
  pressedFill: string;
  width: number;
  disabled?: boolean;
  onPress?: () => void;
  children: ReactNode;
};

function RoundButton({ label, pressedFill, width, disabled, onPress, children }: RoundButtonProps) {
  return (
    <Pressable
      role="button"
      aria-label={label}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        { width },
        pressed && { backgroundColor: pressedFill, transform: [{ scale: 0.98 }] },
      ]}
    >
      {children}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.inline,
    height: TOP_BAR_ROW_HEIGHT,
    paddingHorizontal: spacing.group,
  },
  texts: { flex: 1 },
  title: topBarTitle,
  subtitle: { fontSize: 12, fontWeight: '800', lineHeight: 16 },
  balance: { width: controlSizes.primary },
  actions: { flexDirection: 'row', alignItems: 'center', height: TOP_BAR_ROW_HEIGHT },
  backdrop: {
    ...StyleSheet.absoluteFill,
    top: 16,
    bottom: 16,
    borderRadius: radii.full,
    borderWidth: 1,
    pointerEvents: 'none',
  },
  divider: { width: DIVIDER_WIDTH, height: 20 },
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    height: controlSizes.primary,
    borderRadius: radii.full,
  },
});
