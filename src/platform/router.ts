import {
  router,
  Stack,
  useFocusEffect,
  useLocalSearchParams,
  useNavigation,
  useNavigationContainerRef,
  usePathname,
} from 'expo-router';
import { Tabs } from 'expo-router/js-tabs';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Platform } from 'react-native';
import { appTabs } from '@/contracts';

/** A path, which may carry a query, or a path with its parameters apart. */
export type AppRouteTarget = string | { pathname: string; params?: Record<string, string> };

export type AppRouter = {
  back: () => void;
  canGoBack: () => boolean;
  /** Opens the target on top of the current screen. */
  push: (target: AppRouteTarget) => void;
  /** Puts the target in the current screen's place. For a tab, whatever lies above the tabs closes. */
  replace: (target: AppRouteTarget) => void;
  /** Closes what lies above that screen. Where it isn't open, it takes the current one's place. */
  returnTo: (target: AppRouteTarget) => void;
  /** Changes the current screen's parameters in place. */
  setParams: (params: Record<string, string>) => void;
};

const TAB_PATHS = appTabs.map(({ name }) => (name === 'index' ? '/' : `/${name}`));

/** For code outside of views, such as the buttons of an alert. Views ask `useAppRouter`. */
export const appRouter: AppRouter = {
  back: router.back,
  canGoBack: router.canGoBack,
  push(target) {
    if (!isRepeatedPush(JSON.stringify(target))) router.push(protectParams(target));
  },
  replace(given) {
    const target = protectParams(given);
    const [path = ''] = (typeof target === 'string' ? target : target.pathname).split(/[?#]/);
    if (!TAB_PATHS.includes(path) || !router.canGoBack()) return router.replace(target);
    // The router would put a second set of tabs on top of the first, or forget the tabs visited before.
    if (router.canDismiss()) router.dismissAll();
    else router.back();
    // A browser's history takes one step at a time: of both at once it would lose the tab below.
    if (Platform.OS === 'web') setTimeout(() => router.navigate(target));
    else router.navigate(target);
  },
  returnTo: (target) => router.dismissTo(protectParams(target)),
  setParams: (params) => router.setParams(escapePercents(params)),
};

/** The router decodes parameters once too often: «%E8%AF%8D» would arrive as «词». */
function escapePercents(params: Record<string, string>): Record<string, string> {
  return Object.fromEntries(
    Object.entries(params).map(([name, text]) => [name, text.replaceAll('%', '%25')]),
  );
}

function protectParams(target: AppRouteTarget): AppRouteTarget {
  if (typeof target === 'string' || !target.params) return target;
  return { ...target, params: escapePercents(target.params) };
}

/** How screens navigate. The record stays the same, so effects may depend on it. */
export function useAppRouter(): AppRouter {
  return appRouter;
}

/** A parameter is absent, a text, or (given more than once in an address) several texts. */
export type AppRouteParams = Record<string, string | string[] | undefined>;

/** A parameter as one text: the first of several, empty when absent. */
export function readRouteText(param: AppRouteParams[string]): string {
  return (Array.isArray(param) ? param[0] : param) ?? '';
}

/** The parameters that the current screen was opened with. */
export function useAppLocalSearchParams(): AppRouteParams {
  return useLocalSearchParams();
}

/**
 * Runs the effect each time the screen comes into focus, and its cleanup when it leaves focus or closes.
 * While the screen stays in focus, the effect runs again when something it reads has changed.
 */
export function useAppFocusEffect(effect: () => void | (() => void)): void {
  useFocusEffect(effect);
}

/** For work that ends after a wait: tells whether its screen is still the one in front. */
export function useIsScreenInFront(): () => boolean {
  const navigation = useNavigation();
  return () => navigation.isFocused();
}

/**
 * For what a wait has brought: acts when the screen is in front, at once or once it is again. A screen that has closed
 * doesn't act any more.
 */
export function useActInFront(): (act: () => void) => void {
  const [waiting, setWaiting] = useState<() => void>();
  useAppFocusEffect(() => {
    if (!waiting) return;
    setWaiting(undefined);
    waiting();
  });
  return (act) => setWaiting(() => act);
}

/** Where the learner drags things about, a drag from the screen's edge must not lead back. */
export function useBackSwipeLock(isLocked = true): void {
  const navigation = useNavigation();
  useEffect(() => {
    if (!isLocked) return;
    navigation.setOptions({ gestureEnabled: false });
    return () => navigation.setOptions({ gestureEnabled: true });
  }, [navigation, isLocked]);
}

/** Tells what stands above all screens that another screen has come to the front, be it of the same path. */
export function useScreenChange(onChange: () => void): void {
  const navigation = useNavigationContainerRef();
  const reportChange = useEffectEvent(onChange);
  useEffect(() => {
    const readScreenKey = () => (navigation.getCurrentRoute() as { key: string } | undefined)?.key;
    let screenKey = readScreenKey();
    return navigation.addListener('state', () => {
      const formerKey = screenKey;
      screenKey = readScreenKey();
      if (screenKey !== formerKey) reportChange();
    });
  }, [navigation]);
}

const REPEATED_PRESS_MS = 600;

let isRepeatedPush: (target: string) => boolean = () => false;

/**
 * While a screen is coming in, the one below still takes presses. In use once, above all screens, this keeps the
 * second of two quick presses from opening the same screen again.
 */
export function useRepeatedPushGuard(): void {
  const latest = useRef<{ target: string; time: number; isThere: boolean } | null>(null);
  // The first change brings the screen, the next one leaves it: then it may be opened anew.
  useScreenChange(() => {
    if (latest.current?.isThere) latest.current = null;
    else if (latest.current) latest.current.isThere = true;
  });
  useEffect(() => {
    isRepeatedPush = (target) => {
      const time = Date.now();
      const { current } = latest;
      if (current?.target === target && time - current.time < REPEATED_PRESS_MS) return true;
      latest.current = { target, time, isThere: false };
      return false;
    };
    return () => {
      isRepeatedPush = () => false;
    };
  }, []);
}

export { Stack as AppStack, Tabs as AppTabs, usePathname as useAppPathname };
