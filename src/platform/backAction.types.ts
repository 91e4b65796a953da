/**
 * Calls the handler on the phone's back action, in a browser on its own way back or Escape, in place of going back one
 * page. Of several handlers only the latest is called: it lies above the others. The result ends it.
 */
export type SubscribeToBackAction = (handler: () => void) => () => void;
