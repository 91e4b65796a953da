import type { BeginnerAlphabetLetter } from '../beginnerVillageRecords';

/** The same letters in the order of the alphabet. */
export function sortLetters(letters: BeginnerAlphabetLetter[]): BeginnerAlphabetLetter[] {
  return [...letters].sort((one, other) => one.sortOrder - other.sortOrder);
}

/** A letter and its neighbours. The alphabet doesn't begin again after я. */
export function getAlphabetSequence(letters: BeginnerAlphabetLetter[], id: string) {
  const activeIndex = letters.findIndex((letter) => letter.id === id);
  const isThere = activeIndex >= 0;
  return {
    activeIndex,
    item: letters[activeIndex],
    previousItem: letters[activeIndex - 1],
    nextItem: isThere ? letters[activeIndex + 1] : undefined,
  };
}

/** Both forms side by side: "Аа". */
export function getLetterPair({ uppercaseText, lowercaseText, displayText }: BeginnerAlphabetLetter): string {
  const forms = [uppercaseText, lowercaseText].map((form) => form?.trim()).filter(Boolean);
  return forms.join('') || displayText.replace(/\s/g, '');
}
