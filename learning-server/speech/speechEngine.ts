import type { SpeechWorker } from '@echogarden/espeak-ng-emscripten';

export type SpeechEngine = {
  worker: SpeechWorker;
  /** How a Russian word is said, sound by sound; a stressed vowel begins with "'". */
  listPhonemes: (word: string) => string[];
};

let engine: Promise<SpeechEngine> | undefined;

/** Loading takes half a second and 100 MB, so nothing loads it before it must. */
export function loadSpeechEngine(): Promise<SpeechEngine> {
  return (engine ??= import('@echogarden/espeak-ng-emscripten').then(async ({ default: load }) => {
    const speech = await load();
    const worker = new speech.eSpeakNGWorker();
    const listPhonemes = (word: string) => {
      worker.set_voice('ru');
      const start = worker.convert_to_phonemes(word, false).ptr;
      const memory = speech.HEAPU8; // Another record whenever the engine has needed more of it.
      const phonemes = Buffer.from(memory.slice(start, memory.indexOf(0, start))).toString();
      return phonemes.trim().split(/[_ ]/);
    };
    return { worker, listPhonemes };
  }));
}

export function isVowelPhoneme(phoneme: string): boolean {
  return /^[',]*j?[aAeEiIoOuUyYV8][#"]*$/.test(phoneme);
}
