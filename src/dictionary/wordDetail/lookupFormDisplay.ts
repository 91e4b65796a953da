import type { GrammarStructuredDetail } from '../dictionaryRecords';

/** An inflected form and the rows of the inflection tables that it stands in, as the tables name them. */
export type LookupFormDisplay = { labels: string[]; surface: string };

/** Says which form of the headword the learner looked up; nothing when it was the headword itself. */
export function buildLookupFormDisplay(
  detail: GrammarStructuredDetail,
  lookupForm: string | undefined,
  headword: string,
): LookupFormDisplay | undefined {
  const surface = lookupForm?.trim() ?? '';
  const key = foldSurface(surface);
  if (!surface || key === foldSurface(headword)) return undefined;

  const labels = detail.sections
    .flatMap((section) => section.groups)
    .flatMap((group) => group.table?.rows ?? [])
    .filter((row) => row.cells.some((cell) => splitForms(cell).some((form) => foldSurface(form) === key)))
    .map((row) => row.label);
  return { labels: labels.length > 0 ? [...new Set(labels)] : ['词形'], surface };
}

export function formatLookupFormDisplay(display: LookupFormDisplay | undefined): string {
  return display ? `${display.labels.join('/')}变格：${display.surface}` : '';
}

/** One cell may hold several forms. */
function splitForms(cell: string): string[] {
  return cell.split(/[,，;；/／、\s]+/).filter(Boolean);
}

/** Without stress marks, and without telling «е» from «ё» or «и» from «й». */
function foldSurface(text: string): string {
  return text
    .trim()
    .normalize('NFD')
    .replace(/[\u0300-\u036F]/g, '')
    .toLowerCase();
}
