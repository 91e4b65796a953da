/*
 * Shows the shared library screen for podcasts, with the query that lists them and no filters.
 */
import { buildPodcastsQuery } from './learningQueries';
import { podcastLibrary } from './library/podcastLibrary';
import { LibraryScreen } from './library/LibraryScreen';

export function PodcastsScreen() {
  return <LibraryScreen library={podcastLibrary} buildListQuery={buildPodcastsQuery} />;
}
