import { formatCalendarDay } from '@/ui/formatCalendarDay';

/** 2025.03.07 in a list, 2025年3月7日 in full. What is no date stays as it came. */
export function formatAnnouncementDate(publishedAt: string, length: 'short' | 'full'): string {
  const date = new Date(publishedAt);
  if (Number.isNaN(date.getTime())) return publishedAt;
  if (length === 'short') return formatCalendarDay(date, '.');
  return `${date.getFullYear()}年${date.getMonth() + 1}月${date.getDate()}日`;
}
