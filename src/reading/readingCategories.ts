import { READING_ARTICLE_DIFFICULTY_TAGS, READING_ARTICLE_TOPIC_TAGS } from '@/contracts';
import type { CatalogFilterGroup } from '@/ui/books/catalogFilters';

/** At most one tag of each group. */
export type ReadingCategorySelection = { difficulty?: string; topic?: string };

export function getReadingCategoryFilterGroups(): CatalogFilterGroup[] {
  const listOptions = (tags: readonly string[]) => tags.map((tag) => ({ key: tag, label: tag }));
  return [
    { key: 'difficulty', label: '难度', options: listOptions(READING_ARTICLE_DIFFICULTY_TAGS) },
    { key: 'topic', label: '主题', options: listOptions(READING_ARTICLE_TOPIC_TAGS) },
  ];
}

/** Chooses a tag in its group's place, or takes the chosen one back. */
export function toggleReadingCategorySelection(
  selection: ReadingCategorySelection,
  groupKey: string | undefined,
  tag: string,
): ReadingCategorySelection {
  const group = groupKey === 'difficulty' ? 'difficulty' : 'topic';
  return { ...selection, [group]: selection[group] === tag ? undefined : tag };
}

export function getReadingCategoryTags({ difficulty, topic }: ReadingCategorySelection): string[] {
  return [difficulty, topic].filter((tag) => tag !== undefined);
}
