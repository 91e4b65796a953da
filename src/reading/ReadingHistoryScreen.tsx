/*
 * Shows the history screen that the libraries share, filled from the article library.
 */
import { articleLibrary } from './library/articleLibrary';
import { LibraryHistoryScreen } from './library/LibraryHistoryScreen';

export function ReadingHistoryScreen() {
  return <LibraryHistoryScreen library={articleLibrary} />;
}
