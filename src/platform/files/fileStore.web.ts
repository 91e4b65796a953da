import { runWithDeadline } from '../network/abort';
import { DOWNLOAD_CANCELLED_MESSAGE, type FileStore } from './fileStore.types';
import { privacyNetworkFetch } from '../network/privacyNetwork';

// Browsers keep files for a site in its origin-private file system. These addresses stand for its folders,
// so that stored addresses still hold after a reload.
const ROOT = 'file:///';
const DOCUMENTS = `${ROOT}documents/`;
const CACHE = `${ROOT}cache/`;

const hasFiles = () => typeof navigator.storage?.getDirectory === 'function';

export const getDocumentDirectory: FileStore['getDocumentDirectory'] = () => (hasFiles() ? DOCUMENTS : '');
export const getCacheDirectory: FileStore['getCacheDirectory'] = () => (hasFiles() ? CACHE : '');

export const makeDirectory: FileStore['makeDirectory'] = async (uri, options) => {
  const { folder, name } = await openFolderOf(uri, options?.intermediates);
  await folder.getDirectoryHandle(name, { create: true });
};

export const listDirectory: FileStore['listDirectory'] = async (uri) => {
  try {
    const { folder, name } = await openFolderOf(uri);
    const names = await Array.fromAsync((await folder.getDirectoryHandle(name)).keys());
    return names.map((entry) => uri.replace(/\/?$/, `/${entry}`));
  } catch (failure) {
    if (isMissing(failure)) return [];
    throw failure;
  }
};

export const copyFile: FileStore['copyFile'] = async ({ from, to }) => writeFile(to, await readFile(from));

export const moveFile: FileStore['moveFile'] = async ({ from, to }) => {
  await copyFile({ from, to });
  await deleteFile(from);
};

export const deleteFile: FileStore['deleteFile'] = async (uri) => {
  if (uri.startsWith('blob:')) return URL.revokeObjectURL(uri);
  try {
    const { folder, name } = await openFolderOf(uri);
    // What Chromium had written so far when it was killed. It stays for ever otherwise.
    await folder.removeEntry(`${name}.crswap`).catch(() => {});
    await folder.removeEntry(name, { recursive: true });
  } catch (failure) {
    if (!isMissing(failure)) throw failure;
  }
};

export const getFileInfo: FileStore['getFileInfo'] = async (uri) => {
  try {
    const file = await readFile(uri);
    return {
      exists: true,
      size: file.size,
      modifiedAt: file instanceof File ? file.lastModified : undefined,
    };
  } catch (failure) {
    if (isMissing(failure)) return { exists: false };
    if (failure instanceof DOMException && failure.name === 'TypeMismatchError') return { exists: true };
    throw failure;
  }
};

export const readFileAsBase64: FileStore['readFileAsBase64'] = async (uri) => {
  const file = await readFile(uri);
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result).replace(/^.*?,/, ''));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(file);
  });
};

export const writeFileAsBase64: FileStore['writeFileAsBase64'] = async (uri, base64) =>
  writeFile(uri, decodeBase64(base64));

export const createViewUri: FileStore['createViewUri'] = async (uri) =>
  /^(file|blob):/.test(uri) ? URL.createObjectURL(await readFile(uri)) : uri;

export const releaseViewUri: FileStore['releaseViewUri'] = (viewUri) => URL.revokeObjectURL(viewUri);

export const downloadFile: FileStore['downloadFile'] = async (download) => {
  const { url, destination, headers, signal, onProgress } = download;
  try {
    const response = await privacyNetworkFetch(url, { headers, signal, cache: 'no-store' });
    const expectedBytes = Number(response.headers.get('content-length')) || undefined;
    let writtenBytes = 0;
    const counter = new TransformStream<Uint8Array, Uint8Array>({
      transform(chunk, controller) {
        writtenBytes += chunk.length;
        onProgress?.({ writtenBytes, expectedBytes });
        controller.enqueue(chunk);
      },
    });
    await writeFile(destination, response.body?.pipeThrough(counter) ?? new Blob(), signal);
    return { uri: destination, status: response.status };
  } catch (failure) {
    throw signal?.aborted ? new Error(DOWNLOAD_CANCELLED_MESSAGE, { cause: failure }) : failure;
  }
};

export const uploadFileAsBinaryFile: FileStore['uploadFileAsBinaryFile'] = async ({
  url,
  fileUri,
  headers,
}) => putBytes(url, await readFile(fileUri), headers);

export const uploadBase64AsBinaryFile: FileStore['uploadBase64AsBinaryFile'] = async ({
  url,
  base64,
  headers,
}) => putBytes(url, decodeBase64(base64), headers);

async function putBytes(url: string, bytes: Blob, headers: Record<string, string>) {
  // The browser would send the type of a typed body along, and pre-signed addresses refuse a foreign header.
  const body = bytes.slice(0, bytes.size, '');
  // Phones give up after a minute of silence. Browsers wait for ever, so here a line with 50 KB a second must do.
  return runWithDeadline({ timeoutMs: 60_000 + bytes.size / 50 }, async (signal) => {
    const request = { method: 'PUT', headers, body, credentials: 'omit', signal } as const;
    const response = await privacyNetworkFetch(url, request);
    return { status: response.status, body: await response.text() };
  });
}

async function openFolderOf(uri: string, create = false) {
  const path = uri.startsWith(ROOT) ? uri.slice(ROOT.length).split('/').filter(Boolean) : [];
  const name = path.pop();
  if (!name) throw new Error(`Not a file address: ${uri.slice(0, 100)}`);
  let folder = await navigator.storage.getDirectory();
  // The folders for documents and cache are simply there, as on a phone.
  for (const [depth, part] of path.entries()) {
    folder = await folder.getDirectoryHandle(part, { create: create || depth === 0 });
  }
  return { folder, name };
}

async function readFile(uri: string): Promise<Blob> {
  if (/^(blob|data):/.test(uri)) {
    // A released blob: address fails like a broken connection.
    const response = await fetch(uri).catch(() => {
      throw new DOMException('The file was released', 'NotFoundError');
    });
    return response.blob();
  }
  const { folder, name } = await openFolderOf(uri);
  return (await folder.getFileHandle(name)).getFile();
}

/** Replaces the file at once when all is written; until then, and after a failure, the old one stands. */
async function writeFile(uri: string, content: Blob | ReadableStream<Uint8Array>, signal?: AbortSignal) {
  const { folder, name } = await openFolderOf(uri);
  const file = await folder.getFileHandle(name, { create: true });
  try {
    const target = await file.createWritable();
    if (content instanceof ReadableStream) return await content.pipeTo(target, { signal });
    await target.write(content); // Many times faster than a stream.
    await target.close();
  } catch (failure) {
    if ((await file.getFile()).size === 0) await folder.removeEntry(name);
    throw failure;
  }
}

function decodeBase64(base64: string): Blob {
  const text = atob(base64);
  const bytes = new Uint8Array(text.length);
  for (let place = 0; place < bytes.length; place += 1) bytes[place] = text.charCodeAt(place);
  return new Blob([bytes]);
}

const isMissing = (failure: unknown) => failure instanceof DOMException && failure.name === 'NotFoundError';
