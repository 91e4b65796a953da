import { discardKeptAudio } from '@/platform/sound/remoteAudioCache';

const listeners = new Set<(uri: string) => void>();

/** For whoever has fetched files. Returns the end of it. */
export function subscribeUnplayableFiles(onFile: (uri: string) => void): () => void {
  listeners.add(onFile);
  return () => void listeners.delete(onFile);
}

/** A player knows the file that it can't play, and not who has fetched it: the next try must not meet it again. */
export function reportUnplayableFile(uri: string): void {
  if (!uri.startsWith('file:')) return;
  discardKeptAudio(uri).catch(() => {});
  listeners.forEach((onFile) => onFile(uri));
}
