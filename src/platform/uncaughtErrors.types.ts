/** Tells of errors that nobody caught. The platform goes on to treat each as if nobody had listened. */
export type SubscribeUncaughtErrors = (listener: (error: unknown, isFatal: boolean) => void) => void;

/** Tells of failures that nobody waited for. */
export type SubscribeUnhandledRejections = (listener: () => void) => void;
