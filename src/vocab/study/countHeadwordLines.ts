/** A headword that shrinks to fit: a single word has one line, since a second would begin in its middle. */
export const countHeadwordLines = (headword: string) => (/\s/.test(headword.trim()) ? 2 : 1);
