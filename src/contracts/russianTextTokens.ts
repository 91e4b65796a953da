export type RussianTextToken = { kind: 'word' | 'text'; text: string };

const WORD = /([А-Яа-яЁё]+(?:[-'][А-Яа-яЁё]+)*)/;
const STRESSED_WORD = /((?:[А-Яа-яЁё][\u0300\u0301]*)+(?:[-'](?:[А-Яа-яЁё][\u0300\u0301]*)+)*)/;

/**
 * Russian words and what stands between them. Word positions and the server's word times count these tokens, so
 * a stress mark ends a word here: «моло́ко» has two.
 */
export function tokenizeRussianText(text: string): RussianTextToken[] {
  return cutAtWords(text, WORD);
}

/** The words as a reader sees them, with their stress marks: for words that can be tapped. */
export function tokenizeStressedRussianText(text: string): RussianTextToken[] {
  return cutAtWords(text, STRESSED_WORD);
}

/** Cuts by a pattern that captures a word. */
export function cutAtWords(text: string, word: RegExp): RussianTextToken[] {
  // Texts and words take turns, beginning with a text.
  const tokens = text
    .split(word)
    .map((piece, place): RussianTextToken => ({ kind: place % 2 ? 'word' : 'text', text: piece }))
    .filter((token) => token.text);
  return tokens.length > 0 ? tokens : [{ kind: 'text', text }];
}
