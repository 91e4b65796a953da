/** A WAV file of 8-bit mono sound, 8000 samples a second. */
export function buildSilence(durationMs: number): Buffer {
  const sampleCount = durationMs * 8;
  const head = Buffer.alloc(44);
  head.write('RIFF', 0);
  head.writeUInt32LE(36 + sampleCount, 4);
  head.write('WAVEfmt ', 8);
  head.writeUInt32LE(16, 16); // size of the format part
  head.writeUInt16LE(1, 20); // plain samples
  head.writeUInt16LE(1, 22); // channels
  head.writeUInt32LE(8000, 24);
  head.writeUInt32LE(8000, 28); // bytes a second
  head.writeUInt16LE(1, 32); // bytes a sample
  head.writeUInt16LE(8, 34); // bits a sample
  head.write('data', 36);
  head.writeUInt32LE(sampleCount, 40);
  return Buffer.concat([head, Buffer.alloc(sampleCount, 128)]);
}
