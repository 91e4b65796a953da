import { EXAM_PAPER_CATALOG_TYPE_LABELS, EXAM_PAPER_CATALOG_TYPES } from '@/contracts';
import type { CatalogFilterGroup } from '@/ui/books/catalogFilters';
import type { ExamPaperCatalogQuery, ExamPaperTag } from './examPaperRecords';

/** At most one type and one tag; a field without a value is left out. */
export type ExamPaperCatalogSelection = Pick<ExamPaperCatalogQuery, 'catalogType' | 'tagId'>;

const ALL_TYPES = 'all';
const TYPE_PREFIX = 'type:';
const TAG_PREFIX = 'tag:';

/** The system's tags say the same as the types. */
export function getExamPaperCatalogFilterGroups(tags: ExamPaperTag[]): CatalogFilterGroup[] {
  return [
    {
      key: 'catalogType',
      label: '题型',
      options: [
        { key: ALL_TYPES, label: '全部' },
        ...EXAM_PAPER_CATALOG_TYPES.map((type) => ({
          key: TYPE_PREFIX + type,
          label: EXAM_PAPER_CATALOG_TYPE_LABELS[type],
        })),
      ],
    },
    {
      key: 'tag',
      label: '标签',
      options: tags
        .filter(({ systemKey }) => !systemKey)
        .map(({ id, name }) => ({ key: TAG_PREFIX + id, label: name })),
    },
  ];
}

/** The options of the groups that are chosen. */
export function getSelectedFilterKeys({ catalogType, tagId }: ExamPaperCatalogSelection): string[] {
  return [catalogType ? TYPE_PREFIX + catalogType : ALL_TYPES, ...(tagId ? [TAG_PREFIX + tagId] : [])];
}

/** What a press on an option makes of the selection: a chosen one is given up. */
export function toggleExamPaperCatalogSelection(
  selection: ExamPaperCatalogSelection,
  optionKey: string,
): ExamPaperCatalogSelection {
  const toggle = <Value extends string>(current: Value | undefined, prefix: string) => {
    const pressed = optionKey.slice(prefix.length) as Value;
    return pressed === current ? undefined : pressed;
  };
  if (optionKey === ALL_TYPES) return withoutUnset({ ...selection, catalogType: undefined });
  if (optionKey.startsWith(TYPE_PREFIX)) {
    return withoutUnset({ ...selection, catalogType: toggle(selection.catalogType, TYPE_PREFIX) });
  }
  if (optionKey.startsWith(TAG_PREFIX)) {
    return withoutUnset({ ...selection, tagId: toggle(selection.tagId, TAG_PREFIX) });
  }
  return selection;
}

function withoutUnset({ catalogType, tagId }: ExamPaperCatalogSelection): ExamPaperCatalogSelection {
  return { ...(catalogType && { catalogType }), ...(tagId && { tagId }) };
}
