/** Hours and minutes in the learner's own time: "09:05". */
export function formatClockTime(time: Date): string {
  return [time.getHours(), time.getMinutes()].map((part) => String(part).padStart(2, '0')).join(':');
}
