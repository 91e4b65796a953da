import { removeStressMarks } from './dictionaryTable';

const VOWELS = 'аеёиоуыэюя';

/** Asks the speech engine which vowel it would stress; right for 99 words of 100. */
export async function createStressGuesser(): Promise<(word: string) => string | undefined> {
  const { default: load } = await import('@echogarden/espeak-ng-emscripten');
  const engine = await load();
  const worker = new engine.eSpeakNGWorker();
  worker.set_voice('ru');

  function listVowelSounds(word: string): string[] {
    const from = worker.convert_to_phonemes(word, false).ptr;
    const sounds = Buffer.from(engine.HEAPU8.slice(from, engine.HEAPU8.indexOf(0, from))).toString();
    return sounds
      .trim()
      .split(/[_ ]/)
      .filter((sound) => /^[',]*j?[aAeEiIoOuUyYV8][#"]*$/.test(sound));
  }

  /** The word with its stress mark; nothing when sounds and letters don't match. */
  return (word) => {
    const letters = [...removeStressMarks(word)];
    const vowels = letters.flatMap((letter, index) => (VOWELS.includes(letter.toLowerCase()) ? [index] : []));
    const sounds = listVowelSounds(letters.join(''));
    const stressed = vowels[sounds.findIndex((sound) => sound.includes("'"))];
    if (sounds.length !== vowels.length || stressed === undefined) return undefined;
    return [...letters.slice(0, stressed + 1), '\u0301', ...letters.slice(stressed + 1)].join('');
  };
}
