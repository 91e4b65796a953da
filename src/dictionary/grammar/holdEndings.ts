/** Of «-ый» a narrow page would leave the hyphen at the end of a line. A word joiner, which nobody sees, holds them together. */
export function holdEndings(text: string): string {
  return text.replace(/(?<![а-яё\u0301])-(?=[а-яё])/giu, '-\u2060');
}
