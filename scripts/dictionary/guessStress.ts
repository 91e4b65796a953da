import { isVowelPhoneme, loadSpeechEngine } from '../../learning-server/speech/speechEngine';
import { stripRussianStressMarks } from '../../src/contracts';

const VOWELS = 'аеёиоуыэюя';

/** Asks the speech engine which vowel it would stress; right for 99 words of 100. */
export async function createStressGuesser(): Promise<(word: string) => string | undefined> {
  const { listPhonemes } = await loadSpeechEngine();

  /** The word with its stress mark; nothing when sounds and letters don't match. */
  return (word) => {
    const letters = [...stripRussianStressMarks(word)];
    const vowels = letters.flatMap((letter, index) => (VOWELS.includes(letter.toLowerCase()) ? [index] : []));
    const sounds = listPhonemes(letters.join('')).filter(isVowelPhoneme);
    // «Было» has no full stress among other words: there it stands beside a comma.
    const place = sounds.findIndex((sound) => sound.includes("'"));
    const stressed = vowels[place < 0 ? sounds.findIndex((sound) => sound.includes(',')) : place];
    if (sounds.length !== vowels.length || stressed === undefined) return undefined;
    return [...letters.slice(0, stressed + 1), '\u0301', ...letters.slice(stressed + 1)].join('');
  };
}
