/**
 * The phone's files, in memory, in place of 'expo-file-system/legacy'. A transfer goes through `fetch`, so that
 * `answerRequests` scripts its server too. `deviceFiles` holds the content by address.
 */
export const deviceFiles = new Map<string, Buffer>();
/**
 * Entries end in a slash, which the lookups through asDirectory and parentOf rely on.
 */
const directories = new Set(['file:///documents/', 'file:///cache/']);

export const documentDirectory = 'file:///documents/';
export const cacheDirectory = 'file:///cache/';
export const FileSystemUploadType = { BINARY_CONTENT: 0 };
export const FileSystemSessionType = { FOREGROUND: 1 };

export const getInfoAsync = jest.fn(async (uri: string) => {
  const file = deviceFiles.get(locate(uri));
  // A rank instead of a clock: the file stored first has 0, the next 1. Overwriting keeps the
  // rank, because a Map doesn't move a key that is set again.
  const modificationTime = [...deviceFiles.keys()].indexOf(uri);
  if (file) return { exists: true, isDirectory: false, uri, size: file.length, modificationTime };
  return { exists: directories.has(asDirectory(uri)), isDirectory: true, uri };
});

export const makeDirectoryAsync = jest.fn(async (uri: string, options?: { intermediates?: boolean }) => {
  const directory = asDirectory(uri);
  if (!options?.intermediates && !directories.has(parentOf(directory)))
    throw new Error(`No parent of ${uri}`);
  for (let next = directory; next !== 'file:///'; next = parentOf(next)) directories.add(next);
});

export const readDirectoryAsync = jest.fn(async (uri: string) => {
  const inside = [...deviceFiles.keys(), ...directories].filter((address) =>
    address.startsWith(asDirectory(uri)),
  );
  // Keeps the first part below the folder: 'a/b.txt' gives 'a', as does the folder 'a/' itself,
  // and the Set merges them. The folder being listed yields an empty name, which the filter drops.
  const names = inside.map((address) => address.slice(asDirectory(uri).length).split('/')[0]!);
  return [...new Set(names)].filter(Boolean).map(decodeURIComponent);
});

export const readAsStringAsync = jest.fn(async (uri: string) => read(uri).toString('base64'));

export const writeAsStringAsync = jest.fn(async (uri: string, base64: string) =>
  write(uri, Buffer.from(base64, 'base64')),
);

export const copyAsync = jest.fn(async ({ from, to }: { from: string; to: string }) => write(to, read(from)));

export const moveAsync = jest.fn(async ({ from, to }: { from: string; to: string }) => {
  // A missing source or target folder throws here, before the source is deleted.
  write(to, read(from));
  deviceFiles.delete(locate(from));
});

export const deleteAsync = jest.fn(async (uri: string, options?: { idempotent?: boolean }) => {
  // The closing slash keeps a deletion of 'a' from reaching 'ab'.
  const inside = (address: string) => address === locate(uri) || address.startsWith(asDirectory(uri));
  const found = [...deviceFiles.keys(), ...directories].filter(inside);
  if (found.length === 0 && !options?.idempotent) throw new Error(`Not found: ${uri}`);
  // Map.delete gives false for an address that is no file, and only then is it removed from the
  // folders.
  for (const address of found) deviceFiles.delete(address) || directories.delete(address);
});

type TransferOptions = { headers?: Record<string, string>; httpMethod?: string };

export const uploadAsync = jest.fn(async (url: string, uri: string, options: TransferOptions) => {
  // The file is read while the arguments are built, so a missing one throws before any request is
  // sent. An error status is returned, not thrown.
  const response = await fetch(url, {
    method: options.httpMethod,
    headers: options.headers,
    body: new Uint8Array(read(uri)),
  });
  return { status: response.status, body: await response.text() };
});

type ReportProgress = (progress: {
  totalBytesWritten: number;
  /** -1 when the server announces no size. */
  totalBytesExpectedToWrite: number;
}) => void;

export const createDownloadResumable = jest.fn(
  (url: string, uri: string, options: TransferOptions, report?: ReportProgress) => {
    // One controller serves both the request and the reading of its body, so cancelAsync works in
    // either phase.
    const controller = new AbortController();
    return {
      cancelAsync: async () => controller.abort(),
      downloadAsync: async () => {
        try {
          const response = await fetch(url, { headers: options.headers, signal: controller.signal });
          write(uri, Buffer.from('half')); // What a broken transfer leaves behind.
          // The content is awaited in full before it replaces 'half'; a transfer that breaks or is
          // cancelled meanwhile leaves 'half' at the address.
          write(uri, await receive(response, controller.signal, report));
          return { uri, status: response.status };
        } catch (failure) {
          // A cancelled download resolves to undefined, whatever was thrown; other failures reach
          // the caller.
          if (controller.signal.aborted) return undefined;
          throw failure;
        }
      },
    };
  },
);

async function receive(response: Response, signal: AbortSignal, report?: ReportProgress): Promise<Buffer> {
  const totalBytesExpectedToWrite = Number(response.headers.get('content-length') ?? -1);
  const aborted = new Promise<never>((_resolve, reject) => signal.addEventListener('abort', reject));
  const reader = response.body!.getReader();
  let content = Buffer.alloc(0);
  for (;;) {
    // The race lets a cancellation through even while the server sends nothing more.
    const { done, value } = await Promise.race([reader.read(), aborted]);
    if (done) return content;
    content = Buffer.concat([content, value]);
    // Chunks of 3 and 2 bytes with a content-length of 5 report 3 of 5, then 5 of 5.
    report?.({ totalBytesWritten: content.length, totalBytesExpectedToWrite });
  }
}

function read(uri: string): Buffer {
  const file = deviceFiles.get(locate(uri));
  if (!file) throw new Error(`Not found: ${uri}`);
  return file;
}

function write(uri: string, content: Buffer): void {
  // Folders aren't created on the way: makeDirectoryAsync has to come first for anything below the
  // two initial ones.
  if (!directories.has(parentOf(uri))) throw new Error(`No directory for ${uri}`);
  deviceFiles.set(locate(uri), content);
}

/** A phone decodes addresses: an encoded slash parts folders like any other. */
const locate = (uri: string) => uri.replaceAll('%2F', '/');
/**
 * Ends the address in exactly one slash if it had one or none.
 */
const asDirectory = (uri: string) => locate(uri).replace(/\/?$/, '/');
const parentOf = (uri: string) => locate(uri).replace(/[^/]*\/?$/, '');
