/** Russian inflection tables. */
declare module 'az' {
  /** What a form is: by category (`CAse: 'gent'`) and by grammeme (`gent: true`). */
  export type MorphTag = Partial<Record<'POST' | 'CAse' | 'NMbr' | 'GNdr', string>> &
    Record<string, string | true | undefined>;
  export type MorphReading = {
    parser: string;
    tag: MorphTag;
    score: number;
    formCnt: number;
    /** The form of that number, 0 being the dictionary form. */
    inflect(form: number): MorphReading;
    toString(): string;
  };
  const Az: {
    Morph: ((word: string) => MorphReading[]) & { init(onReady: (error?: Error) => void): void };
  };
  export default Az;
}

/** Speech synthesis, compiled to JavaScript. */
declare module '@echogarden/espeak-ng-emscripten' {
  /** Where in the text, counted from 1, and when in the sound, in milliseconds. */
  export type SpeechEvent = { type: string; text_position: number; audio_position: number };
  export type SpeechWorker = {
    set_voice(voice: string): void;
    set_rate(wordsPerMinute: number): void;
    set_volume(percent: number): void;
    convert_to_phonemes(text: string, asIpa: boolean): { ptr: number };
    synthesize(text: string, onChunk: (sound: Int16Array, events: SpeechEvent[]) => void): void;
  };
  const load: () => Promise<{
    HEAPU8: Uint8Array;
    FS: { writeFile(path: string, text: string): void };
    eSpeakNGWorker: new () => SpeechWorker;
  }>;
  export default load;
}
