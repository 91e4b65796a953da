import { buildAudioFileName } from './audioFileName';
import type { PlatformAudioSource } from './audioPlayer.types';
import { deleteOldestFiles } from '../files/deleteOldestFiles';
import {
  deleteFile,
  downloadFile,
  getCacheDirectory,
  getDocumentDirectory,
  getFileInfo,
  makeDirectory,
  moveFile,
} from '../files/fileStore';
import { assertPrivacyNetworkAllowed } from '../network/privacyNetwork';

type RemoteAudio = { uri: string; headers?: Record<string, string> };

/** Some ten hours of speech. */
const MAX_KEPT_BYTES = 300_000_000;

const running = new Map<string, Promise<string>>();
/** Once while the application runs is enough: nobody listens to so much in one go. */
let tidying: Promise<void> | undefined;

/**
 * The source to hand to a player: a copy on the device where the source asks for one, fetched once and kept.
 * Never fails: without a copy the player streams the source.
 */
export async function resolvePlatformAudioSourceForPlaybackAsync(
  source: PlatformAudioSource,
): Promise<PlatformAudioSource> {
  if (typeof source === 'string' || !source.downloadFirst || !/^https?:\/\//i.test(source.uri)) return source;
  try {
    return { ...source, uri: await keepCopy(source), downloadFirst: false };
  } catch {
    return source;
  }
}

/** For a copy that turned out to be damaged. Leaves files of others alone. */
export async function discardKeptAudio(uri: string): Promise<void> {
  if (uri.startsWith(getFolder())) await deleteFile(uri);
}

const getFolder = () => `${getCacheDirectory() || getDocumentDirectory()}reading-audio/`;

async function keepCopy(audio: RemoteAudio): Promise<string> {
  assertPrivacyNetworkAllowed();
  const folder = getFolder();
  const key = `${audio.uri}:${JSON.stringify(audio.headers ?? {})}`;
  const file = folder + buildAudioFileName(key, audio.uri);

  const fetching =
    running.get(file) ?? fetchUnlessKept(audio, folder, file).finally(() => running.delete(file));
  running.set(file, fetching);
  return fetching;
}

async function fetchUnlessKept(audio: RemoteAudio, folder: string, file: string): Promise<string> {
  const kept = await getFileInfo(file);
  if (kept.exists && kept.size !== 0) return file;

  await makeDirectory(folder, { intermediates: true }).catch(() => {});
  tidying ??= deleteOldestFiles(folder, MAX_KEPT_BYTES).catch(() => {});
  // Whatever stands under the final name is played for ever: an error page must never get there.
  const arrival = `${file}.new`;
  const { status } = await downloadFile({ url: audio.uri, destination: arrival, headers: audio.headers });
  if (status < 200 || status > 299) {
    await deleteFile(arrival);
    throw new Error(`The audio was answered ${status}`);
  }
  await moveFile({ from: arrival, to: file });
  return file;
}
