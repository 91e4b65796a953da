import { formatCalendarDay } from '@/ui/formatCalendarDay';

/** 2024/03/07; nothing for what is no date. */
export function formatArticleDate(value: string): string {
  const date = new Date(value);
  if (Number.isNaN(date.getTime())) return '';
  return formatCalendarDay(date, '/');
}

/** "收藏于 2024/03/07". */
export function labelDate(label: string, value: string): string {
  const date = formatArticleDate(value);
  return date && `${label} ${date}`;
}

/** "2024/03/07 · 180 个单词"; a label stands in the date's place. */
export function formatArticleMeta(
  publishedAt: string,
  wordCount: number | undefined,
  metaLabel?: string,
  showDate = true,
): string {
  const when = metaLabel ?? (showDate ? formatArticleDate(publishedAt) : '');
  const length = typeof wordCount === 'number' ? `${wordCount} 个单词` : '';
  return [when, length].filter(Boolean).join(' · ');
}
