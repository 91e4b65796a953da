/** Notes as [steps above A, beats]: a few bars of a waltz, with a bass note on each first beat. */
const MELODY: [number, number][] = [
  ...([7, 8, 7, 3] as const).map((step): [number, number] => [step, 0.75]),
  ...([0, 3, 7, 5, 3, 2] as const).map((step): [number, number] => [step, 0.5]),
  [0, 3],
];
const BASS: [number, number][] = [-12, -12, -7, -12].map((step) => [step, 2.25]);

const A_HZ = 440;
const BEAT_SECONDS = 0.42;
const LOUDNESS = 0.16;

/** Plucked strings, as loud as the voices. */
export function playTune(sampleRate: number): number[] {
  const length = BASS.reduce((beats, [, lasting]) => beats + lasting, 0) * BEAT_SECONDS;
  const samples: number[] = new Array(Math.round(length * sampleRate)).fill(0);
  for (const voice of [MELODY, BASS]) {
    let beat = 0;
    for (const [step, lasting] of voice) {
      pluck(samples, Math.round(beat * BEAT_SECONDS * sampleRate), (A_HZ * 2 ** (step / 12)) / sampleRate);
      beat += lasting;
    }
  }
  // Without a click at the end.
  const fade = sampleRate / 2;
  return samples.map((sample, place) => sample * Math.min(1, (samples.length - place) / fade));
}

/** A string that swings with its overtones, the higher ones dying away sooner. */
function pluck(samples: number[], start: number, cyclesPerSample: number): void {
  for (let place = start; place < samples.length; place += 1) {
    const cycles = (place - start) * cyclesPerSample;
    const decay = Math.exp(-cycles / 180);
    if (decay < 0.001) return;
    const swing = Math.sin(2 * Math.PI * cycles) + 0.4 * decay * Math.sin(4 * Math.PI * cycles);
    samples[place]! += LOUDNESS * decay * swing;
  }
}
