/*
 * Shows the article library as a tab, narrowed by keyword and by category. The selection is the
 * only state here: the tags derived from it go both into the query and into the marked filters, so
 * the two cannot disagree.
 */
import { useState } from 'react';
import { useAsker } from '@/session/asker';
import { buildReadingArticlesQuery } from './learningQueries';
import { articleLibrary } from './library/articleLibrary';
import { LibraryScreen } from './library/LibraryScreen';
import {
  getReadingCategoryFilterGroups,
  getReadingCategoryTags,
  type ReadingCategorySelection,
  toggleReadingCategorySelection,
} from './readingCategories';

const filterGroups = getReadingCategoryFilterGroups();

export function ReadingScreen() {
  const asker = useAsker();
  const [selection, setSelection] = useState<ReadingCategorySelection>({});
  const tags = getReadingCategoryTags(selection);
  return (
    <LibraryScreen
      isTab
      library={articleLibrary}
      buildListQuery={(keyword) => buildReadingArticlesQuery(asker, keyword, tags)}
      filters={{
        filterGroups,
        collapsibleFilterGroups: true,
        selectedFilterKeys: tags,
        // The updater form starts from the latest selection, so that two quick presses both count.
        onFilterPress: (tag, groupKey) =>
          setSelection((chosen) => toggleReadingCategorySelection(chosen, groupKey, tag)),
      }}
    />
  );
}
