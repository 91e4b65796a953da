/** A number, or a text with one, rounded down; none for anything else. */
export function readWholeNumber(value: unknown): number | undefined {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value;
  return Number.isFinite(number) ? Math.floor(Number(number)) : undefined;
}
