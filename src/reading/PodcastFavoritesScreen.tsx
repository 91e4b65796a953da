/*
 * Shows the favorites screen that the libraries share, filled from the podcast library.
 */
import { podcastLibrary } from './library/podcastLibrary';
import { LibraryFavoritesScreen } from './library/LibraryFavoritesScreen';

export function PodcastFavoritesScreen() {
  return <LibraryFavoritesScreen library={podcastLibrary} />;
}
