import { formatClockTime } from '@/ui/formatClockTime';

/** "3月7日 09:05", in the learner's own time. */
export function formatHistoryTime(isoTime: string): string {
  const time = new Date(isoTime);
  if (Number.isNaN(time.getTime())) return '';
  return `${time.getMonth() + 1}月${time.getDate()}日 ${formatClockTime(time)}`;
}

/** The beginning of a text, on one line. */
export function previewText(text: string, length: number): string {
  const beginning = text.replace(/\s+/g, ' ').trim().slice(0, length);
  return text.length > length ? `${beginning}…` : beginning;
}
