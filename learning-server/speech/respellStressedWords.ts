import { isVowelPhoneme } from './speechEngine';

const STRESS_MARK = '\u0301';
const MARKED_WORD = /[а-яё]*\u0301[а-яё\u0301]*/gi;

/** The engine's own signs for vowels: under stress, and where they are weakened without it. */
const STRONG: Record<string, string> = {
  а: 'A',
  я: 'A',
  о: 'o',
  е: 'e',
  ё: '8',
  и: 'i',
  ы: 'y',
  у: 'u',
  ю: 'u',
  э: 'E',
};
const WEAK: Record<string, string> = { ...STRONG, а: 'V', о: 'V', я: 'I', е: 'I' };

/**
 * The engine puts the stress beside the mark: «окно́» sounds like «о́кно». So marked words are given to it in its own
 * phonemes, with the stress moved to where the mark is.
 */
export function respellStressedWords(text: string, listPhonemes: (word: string) => string[]): string {
  return text.replace(MARKED_WORD, (word) => respell(word, listPhonemes));
}

function respell(word: string, listPhonemes: (word: string) => string[]): string {
  const plain = word.replaceAll(STRESS_MARK, '');
  const vowels = listVowels(plain);
  const phonemes = listPhonemes(plain);
  // «Его» and the like are not spoken as they are written: the engine knows those.
  if (phonemes.filter(isVowelPhoneme).length !== vowels.length) return plain;

  const stressed = listVowels(word.slice(0, word.indexOf(STRESS_MARK))).length - 1;
  let place = -1;
  const respelled = phonemes.map((phoneme) => {
    if (!isVowelPhoneme(phoneme)) return phoneme;
    place += 1;
    const vowel = vowels[place]!;
    const glide = phoneme.includes('j') ? 'j|' : '';
    if (place === stressed) return `${glide}'${STRONG[vowel]}`;
    return phoneme.startsWith("'") ? `${glide}${WEAK[vowel]}` : phoneme;
  });
  return `[[${respelled.join('|')}]]`;
}

function listVowels(text: string): string[] {
  return [...text.toLowerCase()].filter((letter) => letter in STRONG);
}
