/*
 * Shows the history screen that the libraries share, filled from the news library.
 */
import { newsLibrary } from './library/newsLibrary';
import { LibraryHistoryScreen } from './library/LibraryHistoryScreen';

export function RussianNewsHistoryScreen() {
  return <LibraryHistoryScreen library={newsLibrary} />;
}
