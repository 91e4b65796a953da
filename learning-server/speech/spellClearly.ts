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
    const isAfterHard = ['S', 'Z', 'ts'].includes(spelled.at(-1) ?? '');
    if (phoneme.includes('j') && spelled.at(-1) !== 'j') spelled.push('j');
    if (place === stressed) {
      spelled.push(`'${(isAfterHard && AFTER_HARD[vowel]) || STRONG_VOWELS[vowel]}`);
    } else if (phoneme.startsWith("'") || (vowel === 'я' && place < stressed)) {
      spelled.push(WEAK_VOWELS[vowel]!);
    } else {
      spelled.push(phoneme.replace('j', ''));
    }
  }

  const last = spelled.length - 1;
  // An open syllable by itself would last a moment only.
  if (vowels.length === 1 && spelled[last]!.startsWith("'")) spelled[last] += ':';
  if (/[лн]ь$/.test(plain)) spelled[last] += '^';
  return `[[${spelled.join('|')}]]`;
}
