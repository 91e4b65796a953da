/**
 * Whether the text may hold Chinese still being typed: until its characters are chosen, the field shows their
 * Latin spelling, which no dictionary search understands.
 */
export function mayHoldUnfinishedPinyin(text: string): boolean {
  return /[a-z]/i.test(text) && !/[а-яё]/i.test(text);
}
