import type { WatchUserScroll } from './userScroll.types';

/** A browser never tells of the beginning of a drag. */
export const watchUserScroll: WatchUserScroll = (onUserScroll) => {
  const events = { onWheel: onUserScroll, onTouchMove: onUserScroll };
  return events;
};
