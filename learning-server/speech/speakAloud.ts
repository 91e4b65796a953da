import type { SpeechEvent } from '@echogarden/espeak-ng-emscripten';
import { respellStressedWords } from './respellStressedWords';
import { loadSpeechEngine } from './speechEngine';

export type Speech = {
  mp3: Buffer;
  /** When each word begins. */
  wordStartsMs: number[];
};

const SAMPLE_RATE = 22_050;
const KILOBITS_PER_SECOND = 48;
const WORDS_PER_MINUTE = 140;

const spoken = new Map<string, Promise<Speech>>();
let encoder: ReturnType<typeof loadMp3Encoder> | undefined;

/** Speaks Russian or Chinese, each text once. Stress marks are heard: «за́мок» is a castle, «замо́к» a lock. */
export function speakAloud(text: string): Promise<Speech> {
  const speech = spoken.get(text) ?? synthesize(text);
  spoken.set(text, speech);
  return speech;
}

async function synthesize(text: string): Promise<Speech> {
  const { worker, listPhonemes } = await loadSpeechEngine();
  const encodeMp3 = await (encoder ??= loadMp3Encoder());
  const isChinese = /\p{Script=Han}/u.test(text);
  const plain = text.normalize('NFC').replace(/[<>[\]]/g, ' '); // The engine takes these for commands.

  const samples: number[] = [];
  const wordStartsMs: number[] = [];
  const collect = (chunk: Int16Array, events: SpeechEvent[]) => {
    for (const sample of chunk) samples.push(sample / 32_768);
    for (const { type, audio_position } of events) if (type === 'word') wordStartsMs.push(audio_position);
  };
  const script = isChinese ? plain : respellStressedWords(plain, listPhonemes);
  worker.set_voice(isChinese ? 'cmn' : 'ru');
  worker.set_rate(WORDS_PER_MINUTE);
  worker.synthesize(script, collect);
  return { mp3: encodeMp3(Float32Array.from(samples)), wordStartsMs };
}

async function loadMp3Encoder() {
  const { createMp3Encoder } = await import('wasm-media-encoders');
  const encoder = await createMp3Encoder();
  return (samples: Float32Array) => {
    encoder.configure({ sampleRate: SAMPLE_RATE, channels: 1, bitrate: KILOBITS_PER_SECOND });
    // It hands out its own memory, which the next call writes over.
    return Buffer.concat([Buffer.from(encoder.encode([samples])), Buffer.from(encoder.finalize())]);
  };
}
