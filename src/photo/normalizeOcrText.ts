/** Print cuts words at the ends of its lines. «Кто-нибудь» has a hyphen anyway. */
const CUT_WORD = /(?<=[а-яё]\u0301?)-[^\S\r\n]*[\r\n]\s*(?=(нибудь|либо)|[а-яё])/g;

/** A recognised text as one line. Recognition sometimes fences it off like code: those marks go. */
export function normalizeOcrText(text: string): string {
  return text
    .replace(/^```\w*\n?/gm, '')
    .replace(/```[^\S\r\n]*$/gm, '')
    .replace(CUT_WORD, (_cut, particle) => (particle ? '-' : ''))
    .replace(/[\r\n]+/g, ' ')
    .replace(/[ \t]{2,}/g, ' ')
    .trim();
}
