import { cutAtWords, removeRussianAccents } from '@/contracts';

/**
 * Letters of the Cyrillic script with the marks above them, since textbooks print the stress; joined by a hyphen or an
 * apostrophe between two of them.
 */
const WORD = /((?:\p{Script=Cyrillic}\p{M}*)+(?:[-’'](?:\p{Script=Cyrillic}\p{M}*)+)*)/u;

type RecognizedToken = {
  text: string;
  /** What to look up; only words have it. */
  query?: string;
};

/** All of a text, in its order. */
export function cutRecognizedText(text: string): RecognizedToken[] {
  return cutAtWords(text, WORD).map((token) =>
    token.kind === 'word'
      ? { text: token.text, query: removeRussianAccents(token.text) }
      : { text: token.text },
  );
}

/** What stands between two blanks: a word with its comma stays on one line. */
export function groupRecognizedText(text: string): RecognizedToken[][] {
  const groups: RecognizedToken[][] = [[]];
  for (const token of cutRecognizedText(text)) {
    if (token.query) {
      groups.at(-1)?.push(token);
      continue;
    }
    token.text.split(/\s+/).forEach((piece, place) => {
      if (place > 0) groups.push([]);
      if (piece) groups.at(-1)?.push({ text: piece });
    });
  }
  return groups.filter((group) => group.length > 0);
}
