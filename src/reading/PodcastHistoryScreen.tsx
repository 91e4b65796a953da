/*
 * Shows the history screen that the libraries share, filled from the podcast library.
 */
import { podcastLibrary } from './library/podcastLibrary';
import { LibraryHistoryScreen } from './library/LibraryHistoryScreen';

export function PodcastHistoryScreen() {
  return <LibraryHistoryScreen library={podcastLibrary} />;
}
