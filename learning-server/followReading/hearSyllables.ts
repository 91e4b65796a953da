/** The loudness of 40 ms of sound, every 20 ms. */
function measureLevels(samples: Float32Array, sampleRate: number): number[] {
  const step = Math.max(1, Math.round(sampleRate / 50)); // A broken file may say 0.
  const levels: number[] = [];
  for (let start = 0; start + 2 * step <= samples.length; start += step) {
    let energy = 0;
    for (let place = start; place < start + 2 * step; place += 1) energy += samples[place]! ** 2;
    levels.push(Math.sqrt(energy / (2 * step)));
  }
  return levels;
}

/** Counts the syllables of a voice: the hills of its loudness that stand out from the noise and from each other. */
function countSyllables(samples: Float32Array, sampleRate: number): number {
  const levels = measureLevels(samples, sampleRate);
  const sorted = levels.toSorted((a, b) => a - b);
  const noise = Math.max(0.005, 4 * (sorted[Math.floor(levels.length / 10)] ?? 0), (sorted.at(-1) ?? 0) / 12);
  let [count, extreme, isRising] = [0, 0, true];
  for (const level of levels) {
    if (isRising === level > extreme) extreme = level;
    else if (isRising ? level < extreme * 0.8 : level > Math.max(extreme * 1.25, noise)) {
      if (isRising && extreme > noise) count += 1;
      [extreme, isRising] = [level, !isRising];
    }
  }
  return count;
}

/** Of a recording in whatever format phones and browsers make. */
export async function hearSyllables(recording: Uint8Array): Promise<number> {
  const { default: decode } = await import('audio-decode');
  const { channelData, sampleRate } = await decode(recording);
  return countSyllables(channelData[0] ?? new Float32Array(), sampleRate);
}
