/** Trimmed, with every run of blanks and line feeds as one blank. */
export function toOneLine(text: string): string {
  return text.trim().replace(/\s+/g, ' ');
}
