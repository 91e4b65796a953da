import {
  createContext,
  type PropsWithChildren,
  use,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from 'react';
import { AccessibilityInfo, Animated, Easing, Platform, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { colors, radii, shadows, typography } from '../designTokens';
import { Layer } from './LayerHost';

const TOAST_DURATION_MS = 2_200;

const TONE_FILLS = { info: colors.espresso, success: colors.greenHouse, error: colors.danger } as const;

export type AppToastOptions = {
  tone?: keyof typeof TONE_FILLS;
  /** How long it stays before it begins to fade, in milliseconds. */
  duration?: number;
};

type Toast = Required<AppToastOptions> & { id: number; message: string };

type AppToast = { showToast: (message: string, options?: AppToastOptions) => void };

const AppToastContext = createContext<AppToast | null>(null);

/** Shows one short message near the top of the screen; a newer one takes its place. */
export function useAppToast(): AppToast {
  const appToast = use(AppToastContext);
  if (!appToast) throw new Error('useAppToast must be used within AppToastProvider');
  return appToast;
}

export function AppToastProvider({ children }: PropsWithChildren) {
  const [toast, setToast] = useState<Toast | null>(null);
  const lastId = useRef(0);

  const showToast: AppToast['showToast'] = (text, { tone = 'info', duration = TOAST_DURATION_MS } = {}) => {
    const message = text.trim();
    if (message) setToast({ id: ++lastId.current, message, tone, duration });
  };

  return (
    <AppToastContext value={{ showToast }}>
      {children}
      {toast && (
        <Layer kind="toast">
          <ToastBubble key={toast.id} {...toast} onGone={() => setToast(null)} />
        </Layer>
      )}
    </AppToastContext>
  );
}

function ToastBubble({ message, tone, duration, onGone }: Toast & { onGone: () => void }) {
  const { top } = useSafeAreaInsets();
  const [visibility] = useState(() => new Animated.Value(0));
  const reportGone = useEffectEvent(onGone);

  useEffect(() => {
    fade(visibility, { toValue: 1, duration: 180, easing: Easing.out(Easing.cubic) });
    const hide = setTimeout(() => {
      fade(visibility, { toValue: 0, duration: 150, easing: Easing.in(Easing.quad) }, () => reportGone());
    }, duration);
    return () => {
      clearTimeout(hide);
      visibility.stopAnimation();
    };
  }, [visibility, duration]);

  useEffect(() => {
    // Android and browsers read out a live region by themselves.
    if (Platform.OS === 'ios') AccessibilityInfo.announceForAccessibility(message);
  }, [message]);

  const translateY = visibility.interpolate({ inputRange: [0, 1], outputRange: [-8, 0] });
  return (
    <View style={[styles.layer, { top: top + 12 }]}>
      <Animated.View
        role="alert"
        aria-live="polite"
        style={[
          styles.bubble,
          { backgroundColor: TONE_FILLS[tone], opacity: visibility, transform: [{ translateY }] },
        ]}
      >
        <Text style={styles.message}>{message}</Text>
      </Animated.View>
    </View>
  );
}

type Fading = { toValue: number; duration: number; easing: (time: number) => number };

function fade(visibility: Animated.Value, fading: Fading, onFaded?: () => void) {
  const useNativeDriver = Platform.OS !== 'web';
  Animated.timing(visibility, { ...fading, useNativeDriver }).start(({ finished }) => {
    if (finished) onFaded?.();
  });
}

const styles = StyleSheet.create({
  layer: { position: 'absolute', left: 16, right: 16, alignItems: 'center', pointerEvents: 'none' },
  bubble: {
    // Also with a long address, which has no place to break.
    maxWidth: '100%',
    paddingHorizontal: 14,
    paddingVertical: 10,
    // Its edge, over a bar of the same colour.
    borderColor: colors.whiteSoft,
    borderRadius: radii.control,
    borderWidth: StyleSheet.hairlineWidth,
    ...shadows.control,
  },
  message: {
    ...typography.label,
    maxWidth: 492,
    color: colors.foam,
    fontWeight: 'bold',
    textAlign: 'center',
  },
});
