/**
 * Replaces what stands between two marks, by a pattern that ends with the closing one. Nothing is looked for behind
 * the last of those: else each opening mark of a broken text would be followed to its end.
 */
export function replaceEnclosed(
  text: string,
  pattern: RegExp,
  closingMark: string,
  replacement: string,
): string {
  const end = text.lastIndexOf(closingMark) + 1;
  return text.slice(0, end).replace(pattern, replacement) + text.slice(end);
}
