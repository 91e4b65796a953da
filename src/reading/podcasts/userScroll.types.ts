import type { ScrollViewProps } from 'react-native';

/** What makes a scroll view tell that the learner moves it, and not the page. */
export type WatchUserScroll = (onUserScroll: () => void) => ScrollViewProps;
