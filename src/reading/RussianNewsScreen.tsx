import { SearchHeaderBackButton } from '@/ui/SearchHeaderBackButton';
import { buildRussianNewsQuery } from './learningQueries';
import { LibraryScreen } from './library/LibraryScreen';
import { newsLibrary } from './library/newsLibrary';

export function RussianNewsScreen() {
  return (
    <LibraryScreen
      library={newsLibrary}
      buildListQuery={buildRussianNewsQuery}
      backButton={<SearchHeaderBackButton />}
    />
  );
}
