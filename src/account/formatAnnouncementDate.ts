/** In the phone's own time: 2025.03.07 in a list, 2025年3月7日 in full. What is no date stays as it came. */
export function formatAnnouncementDate(publishedAt: string, length: 'short' | 'full'): string {
  const date = new Date(publishedAt);
  if (Number.isNaN(date.getTime())) return publishedAt;
  const [year, month, day] = [date.getFullYear(), date.getMonth() + 1, date.getDate()].map(String);
  if (length === 'full') return `${year}年${month}月${day}日`;
  return [year, month?.padStart(2, '0'), day?.padStart(2, '0')].join('.');
}
