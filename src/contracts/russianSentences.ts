import { toOneLine } from './toOneLine';

const TERMINATOR = /[.!?…]/;
const CLOSER = /["')\]}»”’]/;
const ABBREVIATIONS = ['акад', 'г', 'гл', 'им', 'корр', 'проф', 'ред', 'стр', 'тов', 'ул'];

/** The audio of a text is stored by the sentence, so the same text must always be cut at the same places. */
export function splitRussianNewsSentences(text: string): string[] {
  const line = toOneLine(text);
  const sentences: string[] = [];
  let start = 0;
  let at = 0;
  while (at < line.length) {
    const end = findSentenceEnd(line, at);
    if (end === undefined) {
      at += 1;
    } else {
      sentences.push(line.slice(start, end));
      // In one line a single blank parts two sentences.
      start = end + 1;
      at = start;
    }
  }
  if (start < line.length) sentences.push(line.slice(start));
  return sentences;
}

/** Where the sentence ends that the character at `at` closes, if it closes one. */
function findSentenceEnd(line: string, at: number): number | undefined {
  if (!TERMINATOR.test(line.charAt(at)) || isStopWithinSentence(line, at)) return undefined;
  let end = at + 1;
  while (TERMINATOR.test(line.charAt(end))) end += 1;
  while (CLOSER.test(line.charAt(end))) end += 1;
  return end === line.length || line.charAt(end) === ' ' ? end : undefined;
}

/** Decimal numbers, abbreviations, initials, and whatever goes on in lower case. */
function isStopWithinSentence(line: string, at: number): boolean {
  if (line.charAt(at) !== '.') return false;
  const following = line.charAt(at + 1);
  if (following.trim() !== '' && !CLOSER.test(following)) return true;

  const word = /\p{L}*$/u.exec(line.slice(line.lastIndexOf(' ', at) + 1, at))?.[0] ?? '';
  const next = following.trim() || line.charAt(at + 2);
  const isInitial = word.length === 1 && /\p{Lu}/u.test(next);
  return isInitial || ABBREVIATIONS.includes(word.toLowerCase()) || /\p{Ll}/u.test(next);
}
