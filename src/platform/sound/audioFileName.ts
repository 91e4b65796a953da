/** The name under which downloaded audio is kept: the same key always finds the same file, without an index. */
export function buildAudioFileName(key: string, uri: string): string {
  let hash = 5381;
  for (let place = 0; place < key.length; place += 1) {
    hash = Math.imul(hash, 33) ^ key.charCodeAt(place);
  }
  const path = uri.split('?', 1)[0]!.toLowerCase();
  const extension = ['m4a', 'aac', 'wav'].find((known) => path.endsWith(`.${known}`)) ?? 'mp3';
  return `audio-${(hash >>> 0).toString(36)}.${extension}`;
}
