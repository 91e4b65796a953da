import type { WatchUserScroll } from './userScroll.types';

export const watchUserScroll: WatchUserScroll = (onUserScroll) => ({ onScrollBeginDrag: onUserScroll });
