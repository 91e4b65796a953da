/** The form under which two typed words count as the same look-up. */
export function normalizeRussianQuery(text: string): string {
  // Stress marks stay: «за́мок» is a castle, «замо́к» a lock.
  return text.trim().toLowerCase().replaceAll('ё', 'е');
}

export function isSameRussianQuery(a: string | undefined, b: string | undefined): boolean {
  return Boolean(a && b) && normalizeRussianQuery(a!) === normalizeRussianQuery(b!);
}
