/** A recognised text as one line. Recognition sometimes fences it off like code: those marks go. */
export function normalizeOcrText(text: string): string {
  return text
    .replace(/^```\w*\n?/gm, '')
    .replace(/```[^\S\r\n]*$/gm, '')
    .replace(/[\r\n]+/g, ' ')
    .replace(/[ \t]{2,}/g, ' ')
    .trim();
}
