/** How many bytes a base64 text stands for. */
export function base64ByteLength(base64: string): number {
  const digits = base64.replace(/[\s=]/g, ''); // Each stands for six bits.
  return Math.floor((digits.length * 3) / 4);
}
