import { stripRussianStressMarks } from '../../src/contracts';
import {
  listChineseHeadwords,
  readDictionaryTable,
  type DictionaryTableWord,
} from '../dictionary/dictionaryTable';

/**
 * As many words as asked for, always the same ones: they begin and go on like the real ones, so that look-ups
 * meet as many neighbours as in a large dictionary.
 */
export function generateDictionary(size: number): DictionaryTableWord[] {
  const real = readDictionaryTable();
  const random = createRandom();
  const pick = <Item>(items: readonly Item[]) => items[Math.floor(random() * items.length)]!;
  const spellRussian = createSpeller(
    real.map(({ stress }) => stripRussianStressMarks(stress)),
    3,
    pick,
  );
  const spellChinese = createSpeller(real.flatMap(listChineseHeadwords), 1, pick);

  const words = new Map<string, DictionaryTableWord>();
  while (words.size < size) {
    const lemma = spellRussian(3, 20);
    const { partOfSpeech, meaning } = pick(real);
    words.set(lemma.toLowerCase(), {
      stress: lemma.replace(/[аеиоуыэюя]/, '$&\u0301'),
      partOfSpeech,
      meaning,
      rank: words.size + 1,
      moreHeadwords: [spellChinese(1, 8)],
      perfectivePartners: [],
      place: 'generated',
    });
  }
  return [...words.values()];
}

/** Writes words in which every letter follows the few before it as it does in some sample. */
function createSpeller(samples: string[], memory: number, pick: <Item>(items: readonly Item[]) => Item) {
  const followers = new Map<string, string[]>();
  for (const sample of samples) {
    const letters = [...sample, ''];
    letters.forEach((letter, place) => {
      const before = letters.slice(Math.max(0, place - memory), place).join('');
      const known = followers.get(before);
      if (known) known.push(letter);
      else followers.set(before, [letter]);
    });
  }
  return function spell(minLength: number, maxLength: number): string {
    const letters: string[] = [];
    for (
      let next = pick(followers.get('')!);
      next;
      next = pick(followers.get(letters.slice(-memory).join(''))!)
    ) {
      letters.push(next);
    }
    return letters.length >= minLength && letters.length <= maxLength
      ? letters.join('')
      : spell(minLength, maxLength);
  };
}

/** The same numbers at every run. */
function createRandom(): () => number {
  let state = 1;
  return () => {
    state = (state * 48_271) % 2_147_483_647;
    return state / 2_147_483_647;
  };
}
