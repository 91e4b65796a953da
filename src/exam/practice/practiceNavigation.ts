import type { ExamPaperNavigationItem } from '../examPaperRecords';

export type ExamPaperNavigationSection = {
  paperGroupId: string;
  /** A single question needs none. */
  title?: string;
  items: ExamPaperNavigationItem[];
};

/** The questions of each group together, in the order of the session. */
export function buildExamPaperNavigationSections(
  items: ExamPaperNavigationItem[],
  label: string,
): ExamPaperNavigationSection[] {
  const sections: ExamPaperNavigationSection[] = [];
  for (const item of items) {
    const last = sections.at(-1);
    if (last?.paperGroupId !== item.paperGroupId) {
      sections.push({ paperGroupId: item.paperGroupId, items: [item] });
      continue;
    }
    last.title = `${label}${last.items[0]!.groupIndex + 1}`;
    last.items.push(item);
  }
  return sections;
}
