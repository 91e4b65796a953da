import { setImmediate } from 'node:timers/promises';
import { stripRussianStressMarks } from '../../src/contracts';
import { playTune } from './playTune';
import { respellStressedWords, STRONG_VOWELS } from './respellStressedWords';
import { loadSpeechEngine, type SpeechEngine } from './speechEngine';
import { spellClearly } from './spellClearly';
import { WITH_STRESSED_PREPOSITION } from './stressedPrepositions';
import { defineVoices, type VoiceName } from './voices';

/** Russian or Chinese. A stress mark is heard: «за́мок» is a castle, «замо́к» a lock. */
export type SpeechPiece =
  /** `isClear`: for learners to imitate, sound by sound. At a `rate` of 2, twice as fast as usual. */
  { text: string; voice: VoiceName; isClear?: true; rate?: number } | { silenceMs: number } | { tune: true };
type SpokenWord = { text: string; offsetMs: number };
type SpokenPiece = { startMs: number; endMs: number; words: SpokenWord[] };
export type Recording = {
  mp3: Uint8Array;
  durationMs: number;
  /** When each text and its words are heard; silences and tunes are left out. */
  pieces: SpokenPiece[];
};

const SAMPLE_RATE = 22_050;
const SAMPLES_PER_MS = SAMPLE_RATE / 1000;
const KILOBITS_PER_SECOND = 48;
/** As fast as somebody reads a story aloud: four syllables a second. */
const WORDS_PER_MINUTE = 110;
/** Above, the loudest vowels are cut off. */
const VOLUME = 50;
/** Players begin an MP3 of this encoder with so much silence. */
const MP3_DELAY_MS = 50;
const WORD = /[\p{L}\p{N}\u0301]+(?:[-'][\p{L}\p{N}\u0301]+)*/gu;
const SPOKEN_AS_ONE = new RegExp(`(?:${WITH_STRESSED_PREPOSITION})?${WORD.source}`, 'giu');

export async function recordSpeech(pieces: SpeechPiece[]): Promise<Recording> {
  const engine = await loadSpeechEngine();
  defineVoices(engine.writeFile);

  const sound: number[] = [];
  const now = () => Math.round(sound.length / SAMPLES_PER_MS) + MP3_DELAY_MS;
  const spoken: SpokenPiece[] = [];
  for (const piece of pieces) {
    await setImmediate(); // A word that somebody taps needn't wait for a whole podcast.
    if ('silenceMs' in piece) {
      for (let left = piece.silenceMs * SAMPLES_PER_MS; left > 0; left -= 1) sound.push(0);
      continue;
    }
    if ('tune' in piece) {
      for (const sample of playTune(SAMPLE_RATE)) sound.push(sample);
      continue;
    }
    const startMs = now();
    const { samples, words } = speakPiece(engine, piece);
    for (const sample of samples) sound.push(sample);
    spoken.push({
      startMs,
      endMs: now(),
      words: words.map(({ text, offsetMs }) => ({ text, offsetMs: startMs + offsetMs })),
    });
  }
  return { mp3: await encodeMp3(Float32Array.from(sound)), durationMs: now(), pieces: spoken };
}

function speakPiece(
  { worker, speakAs, listPhonemes }: SpeechEngine,
  { text, voice, isClear, rate = 1 }: Extract<SpeechPiece, { text: string }>,
) {
  // The engine takes brackets for commands, and tells no time for the words beside quotation marks.
  const plain = text.normalize('NFC').replace(/[<>[\]«»„“]/g, ' ');
  const words = [...plain.matchAll(WORD)].map(([word]) => ({
    text: stripRussianStressMarks(word),
    offsetMs: NaN,
  }));
  // Where each word ends in what the engine reads: by this its events are told apart, of which «1999» has four.
  const ends: number[] = [];
  let script = '';
  let done = 0;
  for (const { 0: spoken, index } of plain.matchAll(SPOKEN_AS_ONE)) {
    const parts = spoken.split(' ');
    script += plain.slice(done, index) + respellStressedWords(parts.join(''), listPhonemes);
    ends.push(...parts.map(() => script.length));
    done = index + spoken.length;
  }
  script += plain.slice(done);
  // A vowel by itself, as a letter's name, would last a moment only.
  const [vowel] = /^[аоуыэи]$/i.exec(plain.trim()) ?? [];
  if (vowel) script = `[['${STRONG_VOWELS[vowel.toLowerCase()]}:]]`;
  if (isClear) script = spellClearly(plain, listPhonemes);

  const samples: number[] = [];
  speakAs(`${/\p{Script=Han}/u.test(plain) ? 'cmn' : 'ru'}+${voice.replace(' ', '-')}`);
  worker.set_rate(Math.round(WORDS_PER_MINUTE * rate));
  worker.set_volume(VOLUME);
  worker.synthesize(script, (chunk, events) => {
    for (const sample of chunk) samples.push(sample / 32_768);
    for (const { type, text_position, audio_position } of events) {
      const word = type === 'word' ? words[ends.findIndex((end) => end >= text_position)] : undefined;
      if (word && isNaN(word.offsetMs)) word.offsetMs = audio_position;
    }
  });
  // «Вряд ли» is one word to the engine.
  return { samples: levelOut(samples), words: words.filter(({ offsetMs }) => !isNaN(offsetMs)) };
}

/** Makes all voices equally loud, whatever the pauses. */
function levelOut(samples: number[]): number[] {
  const loud = samples.filter((sample) => Math.abs(sample) > 0.01);
  const power = loud.reduce((sum, sample) => sum + sample * sample, 0) / (loud.length || 1);
  const gain = 0.1 / Math.sqrt(power || 1);
  return samples.map((sample) => Math.max(-1, Math.min(1, sample * gain)));
}

let encoder: ReturnType<typeof import('wasm-media-encoders').createMp3Encoder> | undefined;

async function encodeMp3(sound: Float32Array): Promise<Uint8Array> {
  const mp3 = await (encoder ??= import('wasm-media-encoders').then((library) => library.createMp3Encoder()));
  mp3.configure({ sampleRate: SAMPLE_RATE, channels: 1, bitrate: KILOBITS_PER_SECOND });
  // It hands out its own memory, which the next call writes over.
  return Buffer.concat([Buffer.from(mp3.encode([sound])), Buffer.from(mp3.finalize())]);
}
