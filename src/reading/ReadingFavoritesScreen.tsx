/*
 * Shows the favorites screen that the libraries share, filled from the article library.
 */
import { articleLibrary } from './library/articleLibrary';
import { LibraryFavoritesScreen } from './library/LibraryFavoritesScreen';

export function ReadingFavoritesScreen() {
  return <LibraryFavoritesScreen library={articleLibrary} />;
}
