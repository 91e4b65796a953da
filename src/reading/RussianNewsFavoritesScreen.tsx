/*
 * Shows the favorites screen that the libraries share, filled from the news library.
 */
import { newsLibrary } from './library/newsLibrary';
import { LibraryFavoritesScreen } from './library/LibraryFavoritesScreen';

export function RussianNewsFavoritesScreen() {
  return <LibraryFavoritesScreen library={newsLibrary} />;
}
