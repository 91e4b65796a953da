/** Takes away acute and grave accents, also from letters that carry them within; «ё» and «й» stay. */
export function removeRussianAccents(text: string): string {
  return text
    .normalize('NFD')
    .replace(/[\u0300\u0301]/g, '')
    .normalize('NFC');
}
