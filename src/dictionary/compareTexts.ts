/** For sorting by the codes of the characters. Fold Russian words first: «ё» lies behind «я», and capitals before «а». */
export function compareTexts(a: string, b: string): number {
  if (a === b) return 0;
  return a < b ? -1 : 1;
}
