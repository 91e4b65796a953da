/*
 * Hooks a listener into React Native's global error handler and into the promise rejection tracker
 * of Hermes. Neither function hands back a way to unsubscribe.
 */
import type { SubscribeUncaughtErrors, SubscribeUnhandledRejections } from './uncaughtErrors.types';

type RejectionTracker = (options: { allRejections: boolean; onUnhandled: () => void }) => void;

declare const HermesInternal: { enablePromiseRejectionTracker?: RejectionTracker } | undefined;

export const subscribeUncaughtErrors: SubscribeUncaughtErrors = (listener) => {
  // The former handler is kept and called after the listener: setting a new one replaces it, and
  // the platform's own treatment of the error would be lost.
  const handleAsBefore = ErrorUtils.getGlobalHandler();
  ErrorUtils.setGlobalHandler((error: unknown, isFatal = false) => {
    listener(error, isFatal);
    handleAsBefore(error, isFatal);
  });
};

export const subscribeUnhandledRejections: SubscribeUnhandledRejections = (listener) => {
  // There is one tracker. A development build shows developers what it finds.
  if (__DEV__ || typeof HermesInternal === 'undefined') return;
  HermesInternal?.enablePromiseRejectionTracker?.({ allRejections: true, onUnhandled: listener });
};
