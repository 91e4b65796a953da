/*
 * Shows the shared library screen for Russian news, with the query that lists it and no filters.
 */
import { buildRussianNewsQuery } from './learningQueries';
import { newsLibrary } from './library/newsLibrary';
import { LibraryScreen } from './library/LibraryScreen';

export function RussianNewsScreen() {
  return <LibraryScreen library={newsLibrary} buildListQuery={buildRussianNewsQuery} />;
}
