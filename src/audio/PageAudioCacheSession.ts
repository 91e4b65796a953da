import { buildAudioFileName } from '@/platform/sound/audioFileName';
import { logDevError } from '@/platform/devLog';
import {
  deleteFile,
  downloadFile,
  getCacheDirectory,
  getDocumentDirectory,
  getFileInfo,
  makeDirectory,
} from '@/platform/files/fileStore';
import { isStorageFull } from '@/platform/files/isStorageFull';

/** The longest time in which no byte arrives, of this file or of another one of the page. */
export const PAGE_AUDIO_DOWNLOAD_STALL_TIMEOUT_MS = 30_000;
/** The longest time from the last byte to the finished file. */
export const PAGE_AUDIO_DOWNLOAD_COMPLETION_TIMEOUT_MS = 5_000;

const TIMEOUTS_MS = {
  stalled: PAGE_AUDIO_DOWNLOAD_STALL_TIMEOUT_MS,
  completion: PAGE_AUDIO_DOWNLOAD_COMPLETION_TIMEOUT_MS,
};

export class PageAudioDownloadError extends Error {
  constructor(readonly status: number) {
    super(`audio-download-failed-${status}`);
  }
}

export class PageAudioIncompleteDownloadError extends Error {
  constructor(
    readonly expectedBytes: number,
    readonly actualBytes: number,
  ) {
    super('audio-download-incomplete');
  }
}

export class PageAudioDownloadTimeoutError extends Error {
  constructor(readonly phase: keyof typeof TIMEOUTS_MS) {
    super('audio-download-timeout');
  }
}

export type PageAudioDownload = {
  cacheKey: string;
  sourceUri: string;
  requestHeaders?: Record<string, string>;
  /** Told the part that has arrived, from 0 to 1, where the server announces a size. */
  onProgress?: (fraction: number) => void;
};

/** The audio files of one open page: each is fetched once, and all are gone when the page closes. */
export class PageAudioCacheSession {
  private readonly id = `session-${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 10)}`;
  private readonly closing = new AbortController();
  /** Finished and running downloads by cache key. */
  private readonly files = new Map<string, Promise<string>>();
  private directory: Promise<string> | undefined;
  private readonly line: Line = { lastByteAtMs: 0 };

  /**
   * Gives the address of the file, or the source's own where the device has no room for one. A download that failed is
   * tried again by the next call.
   */
  download(download: PageAudioDownload): Promise<string> {
    const { cacheKey } = download;
    const file =
      this.files.get(cacheKey) ??
      this.fetchFile(download).catch((failure: unknown) => {
        this.files.delete(cacheKey);
        throw failure;
      });
    this.files.set(cacheKey, file);
    return file;
  }

  /** Lets the next call fetch a file anew that turned out to be damaged. */
  forget(cacheKey: string): void {
    this.files.delete(cacheKey);
  }

  /** Ends what is still running, then deletes everything. */
  async dispose(): Promise<void> {
    if (this.closing.signal.aborted) return;
    this.closing.abort();
    await Promise.allSettled(this.files.values());
    this.files.clear();
    try {
      if (this.directory) await deleteFile(await this.directory);
    } catch (failure) {
      logDevError('PAGE_AUDIO_CACHE_CLEANUP_FAILED', failure, this.id);
    }
  }

  private async fetchFile({ cacheKey, sourceUri, ...request }: PageAudioDownload): Promise<string> {
    this.assertOpen();
    let destination = '';
    try {
      destination = (await this.openDirectory()) + buildAudioFileName(cacheKey, sourceUri);
      this.assertOpen();
      const { signal } = this.closing;
      await downloadWholeFile({ ...request, sourceUri, destination, signal, line: this.line });
      return destination;
    } catch (failure) {
      if (destination) await deleteFile(destination).catch(() => {});
      this.assertOpen();
      if (!(failure instanceof PageAudioDownloadError) && (await isStorageFull())) return sourceUri;
      throw failure;
    }
  }

  private assertOpen(): void {
    if (this.closing.signal.aborted) throw new Error('audio-cache-session-disposed');
  }

  private openDirectory(): Promise<string> {
    this.directory ??= createSessionDirectory(this.id).catch((failure: unknown) => {
      this.directory = undefined;
      throw failure;
    });
    return this.directory;
  }
}

/** Devices fetch a few files at a time, and let the others wait: on a weak connection for minutes. */
type Line = { lastByteAtMs: number };

type Transfer = Omit<PageAudioDownload, 'cacheKey'> & {
  destination: string;
  signal: AbortSignal;
  line: Line;
};

/** Fails also when nothing arrives for a while, and when less arrives than was announced. */
async function downloadWholeFile(transfer: Transfer): Promise<void> {
  const { sourceUri, destination, requestHeaders, signal, line, onProgress } = transfer;
  const overdue = new AbortController();
  let timeout: PageAudioDownloadTimeoutError | undefined;
  let watchdog: ReturnType<typeof setTimeout> | undefined;
  const watch = (phase: keyof typeof TIMEOUTS_MS, timeMs = TIMEOUTS_MS[phase]) => {
    clearTimeout(watchdog);
    watchdog = setTimeout(() => {
      const restMs = line.lastByteAtMs + TIMEOUTS_MS.stalled - Date.now();
      if (phase === 'stalled' && restMs > 0) return watch(phase, restMs);
      timeout = new PageAudioDownloadTimeoutError(phase);
      overdue.abort();
    }, timeMs);
  };

  let arrivedBytes = 0;
  let announcedBytes: number | undefined;
  watch('stalled');
  try {
    const { status } = await downloadFile({
      url: sourceUri,
      destination,
      headers: requestHeaders,
      signal: AbortSignal.any([signal, overdue.signal]),
      onProgress: ({ writtenBytes, expectedBytes }) => {
        // Only what is new counts, and nothing that is reported after the end.
        if (writtenBytes <= arrivedBytes || signal.aborted || timeout) return;
        arrivedBytes = writtenBytes;
        announcedBytes = expectedBytes;
        line.lastByteAtMs = Date.now();
        watch(writtenBytes === expectedBytes ? 'completion' : 'stalled');
        if (expectedBytes) onProgress?.(Math.min(writtenBytes / expectedBytes, 1));
      },
    });
    if (status < 200 || status > 299) throw new PageAudioDownloadError(status);
    const { size = arrivedBytes } = await getFileInfo(destination);
    if (announcedBytes && size !== announcedBytes) {
      throw new PageAudioIncompleteDownloadError(announcedBytes, size);
    }
  } catch (failure) {
    throw timeout ?? failure;
  } finally {
    clearTimeout(watchdog);
  }
}

let leftoversGone: Promise<void> | undefined;

async function createSessionDirectory(id: string): Promise<string> {
  const root = getCacheDirectory() || getDocumentDirectory();
  if (!root) throw new Error('audio-cache-directory-unavailable');
  const pages = `${root}learning-audio/`;
  // The application may have been ended with pages open.
  leftoversGone ??= deleteFile(pages).catch(() => {});
  await leftoversGone;
  const directory = `${pages}${id}/`;
  await makeDirectory(directory, { intermediates: true });
  return directory;
}
