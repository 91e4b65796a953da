/** The day in the phone's own calendar: 2024/03/05 or 2024.03.05 in lists, 2024-03-05 where the server reads it. */
export function formatCalendarDay(moment: Date, separator: '/' | '.' | '-'): string {
  return [moment.getFullYear(), moment.getMonth() + 1, moment.getDate()]
    .map((part) => String(part).padStart(2, '0'))
    .join(separator);
}
