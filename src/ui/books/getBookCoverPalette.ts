export type BookKind = 'wordbook' | 'question';

/** `band` for the two bands, `deep` for the spine, `ink` for the icon. */
export type BookCoverPalette = { base: string; band: string; deep: string; ink: string };

const PALETTES: Record<BookKind, [BookCoverPalette, BookCoverPalette, BookCoverPalette]> = {
  question: [
    { base: '#718793', band: '#8298A3', deep: '#627A86', ink: '#FFFFFF' },
    { base: '#3E8A67', band: '#4BAF78', deep: '#34795B', ink: '#FFFFFF' },
    { base: '#B77B29', band: '#D99A35', deep: '#9E6822', ink: '#FFFFFF' },
  ],
  wordbook: [
    { base: '#315F53', band: '#3C7464', deep: '#285146', ink: '#FFFFFF' },
    { base: '#4D7C70', band: '#5F9183', deep: '#406B60', ink: '#FFFFFF' },
    { base: '#9B7A3D', band: '#B6924B', deep: '#846733', ink: '#FFFFFF' },
  ],
};

/** One book keeps its colours on every screen: they follow from the seed alone, usually the book's id. */
export function getBookCoverPalette(kind: BookKind, seed: string): BookCoverPalette {
  let hash = 0;
  for (let place = 0; place < seed.length; place += 1) {
    hash = (Math.imul(31, hash) + seed.charCodeAt(place)) | 0;
  }
  return PALETTES[kind][(Math.abs(hash) % 3) as 0 | 1 | 2];
}
