import type { SubscribeUncaughtErrors, SubscribeUnhandledRejections } from './uncaughtErrors.types';

export const subscribeUncaughtErrors: SubscribeUncaughtErrors = (listener) => {
  window.addEventListener('error', ({ error }) => {
    // Without an error it is a browser's own remark, such as that on a layout which took two rounds.
    if (error) listener(error, false);
  });
};

export const subscribeUnhandledRejections: SubscribeUnhandledRejections = (listener) => {
  window.addEventListener('unhandledrejection', listener);
};
