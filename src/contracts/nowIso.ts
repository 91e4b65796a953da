/** The time as records carry it: "2026-03-01T08:05:00.000Z". */
export function nowIso(): string {
  return new Date().toISOString();
}
