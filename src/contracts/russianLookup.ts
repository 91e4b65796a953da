const STRESS_MARK = '\u0301';

const ANNOTATION = /[[【][^\]】]*[\]】]/g;
const GROUP_APART = /(?<!\p{L})[[(（][^\])）]+[\])）]/gu;
const GROUP_GLUED_TO_WORD = /(?<=\p{L})[[(（][^\])）]+[\])）]/gu;
/** Takes the character before the group as well, so of two groups side by side only the first counts. */
const ALTERNATIVES = /(?:^|\P{L})[(（]([^)）]+)[)）]/gu;
const SEPARATORS = /[\s,，;；、/]+/;

/**
 * The plain forms under which a headword such as «[разг.] идти́ (пойти́)» is looked up, in order. What stands
 * in parentheses is an alternative; what is glued to a word, as in «говорить(ся)», is not.
 */
export function extractRussianLookupTokens(text: string): string[] {
  const plain = replaceGroups(text, ']】', ANNOTATION, ' ');
  const withoutGroups = replaceGroups(plain, '])）', GROUP_APART, ' ');
  const words = replaceGroups(withoutGroups, '])）', GROUP_GLUED_TO_WORD, '');
  const [closed] = cutAfterLast(')）', text);
  const alternatives = Array.from(closed.matchAll(ALTERNATIVES), (match) => match[1] ?? '');
  const tokens = [words, ...alternatives]
    .flatMap((part) => part.split(SEPARATORS))
    .map((piece) => normalizeRussianLookupText(piece.replace(/^\P{L}+|(?<=\p{L})\P{L}+$/gu, '')))
    .filter((token) => /[а-я]/i.test(token));
  return [...new Set(tokens)];
}

function replaceGroups(text: string, ends: string, group: RegExp, replacement: string): string {
  const [closed, rest] = cutAfterLast(ends, text);
  return closed.replace(group, replacement) + rest;
}

/** Behind the last closing bracket there is no group, and each opening one would be followed to the end. */
function cutAfterLast(brackets: string, text: string): [closed: string, rest: string] {
  const end = 1 + Math.max(...Array.from(brackets, (bracket) => text.lastIndexOf(bracket)));
  return [text.slice(0, end), text.slice(end)];
}

export function firstRussianLookupToken(text: string): string {
  return extractRussianLookupTokens(text)[0] ?? normalizeRussianLookupText(text);
}

export function normalizeRussianLookupText(text: string): string {
  return normalizeRussianStressLookupText(text).replace(/ё/g, 'е');
}

/** Without stress marks, but with «ё» kept apart from «е». */
export function normalizeRussianStressLookupText(text: string): string {
  return stripRussianStressMarks(text).trim().toLowerCase();
}

export function stripRussianStressMarks(text: string): string {
  return text.normalize('NFD').replaceAll(STRESS_MARK, '').normalize('NFC');
}

export function hasRussianStressMark(text: string): boolean {
  return text.normalize('NFD').includes(STRESS_MARK);
}
