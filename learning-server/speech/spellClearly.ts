import { stripRussianStressMarks } from '../../src/contracts';
import { listVowels, STRONG_VOWELS, WEAK_VOWELS } from './respellStressedWords';
import { isVowelPhoneme } from './speechEngine';

const WORD = /[а-яё\u0301]+/gi;
/** After these, which are never soft, the letters sound like others. */
const AFTER_HARD: Record<string, string> = { и: 'y', е: 'E', ё: 'o' };

/**
 * Spells letters, syllables and words for learners to imitate. Alone, they are spoken too loosely by the engine: «бы»
 * without stress, «ци» with an и, «ель» like «ел», «язы́к» with a full я.
 */
export function spellClearly(text: string, listPhonemes: (word: string) => string[]): string {
  return text.replace(WORD, (word) => spellWord(word.toLowerCase(), listPhonemes) ?? word);
}

function spellWord(word: string, listPhonemes: (word: string) => string[]): string | undefined {
  const plain = stripRussianStressMarks(word).replace('лнц', 'нц'); // Nobody says the л of «со́лнце».
  const vowels = listVowels(plain);
  const phonemes = listPhonemes(plain).filter(Boolean);
  const sounds = phonemes.filter(isVowelPhoneme);
  if (sounds.length !== vowels.length) return undefined;

  const mark = word.indexOf('\u0301');
  const stressed =
    mark > 0
      ? listVowels(word.slice(0, mark)).length - 1
      : vowels.length === 1
        ? 0
        : sounds.findIndex((sound) => sound.startsWith("'"));

  let place = -1;
  const spelled: string[] = [];
  for (const phoneme of phonemes) {
    if (!isVowelPhoneme(phoneme)) {
      if (phoneme !== 'j' || spelled.at(-1) !== 'j') spelled.push(phoneme);
      continue;
    }
    place += 1;
    const vowel = vowels[place]!;
    const before = spelled.at(-1) ?? '';
    const isAfterHard = ['S', 'Z', 'ts'].includes(before);
    // «Де́сять» and «пло́щадь» have a short и, but «и́мя» ends with an а.
    const isLikeI =
      (vowel === 'я' || (vowel === 'а' && ['S;', 'tS;'].includes(before))) &&
      (place < vowels.length - 1 || !plain.endsWith(vowel));
    if (phoneme.includes('j') && before !== 'j') spelled.push('j');
    if (place === stressed) {
      spelled.push(`'${(isAfterHard && AFTER_HARD[vowel]) || STRONG_VOWELS[vowel]}`);
    } else if (isLikeI || phoneme.startsWith("'")) {
      spelled.push(WEAK_VOWELS[isLikeI ? 'я' : vowel]!);
    } else {
      spelled.push(phoneme.replace('j', ''));
    }
  }

  // «Лью» has the soft л of «люк», and then a й.
  const glide = /ь[еёюя]/.test(plain) ? spelled.indexOf('j') : 0;
  if (glide > 0 && !spelled[glide - 1]!.endsWith(';')) spelled.splice(glide, 0, ';');

  const last = spelled.length - 1;
  // A syllable that begins or ends with its vowel, as «эр» and «ма», would last a moment only.
  const edge = [last, 0].find((at) => spelled[at]!.startsWith("'"));
  if (vowels.length === 1 && edge !== undefined) spelled[edge] += ':';
  if (/[лн]ь$/.test(plain)) spelled[last] += '^';
  return `[[${spelled.join('|')}]]`;
}
