// The older interface of expo-file-system: the newer one doesn't tell the status of a download.
import * as FileSystem from 'expo-file-system/legacy';
import { DOWNLOAD_CANCELLED_MESSAGE, type FileStore, UPLOADS_FOLDER } from './fileStore.types';
import { assertPrivacyNetworkAllowed } from '../network/privacyNetwork';
import { createRandomId } from '../randomId';

export const getDocumentDirectory: FileStore['getDocumentDirectory'] = () =>
  FileSystem.documentDirectory ?? '';

export const getCacheDirectory: FileStore['getCacheDirectory'] = () => FileSystem.cacheDirectory ?? '';

export const makeDirectory: FileStore['makeDirectory'] = FileSystem.makeDirectoryAsync;
export const copyFile: FileStore['copyFile'] = FileSystem.copyAsync;
export const moveFile: FileStore['moveFile'] = FileSystem.moveAsync;

/** The device tells names, which addresses hold encoded. */
export const listDirectory: FileStore['listDirectory'] = async (uri) => {
  if (!(await getFileInfo(uri)).exists) return [];
  const names = await FileSystem.readDirectoryAsync(uri);
  return names.map((name) => uri.replace(/\/?$/, `/${encodeURIComponent(name)}`));
};

export const deleteFile: FileStore['deleteFile'] = (uri) => FileSystem.deleteAsync(uri, { idempotent: true });

export const getFileInfo: FileStore['getFileInfo'] = async (uri) => {
  const info = await FileSystem.getInfoAsync(uri);
  if (!info.exists) return { exists: false };
  return { exists: true, size: info.size, modifiedAt: info.modificationTime * 1000 };
};

export const readFileAsBase64: FileStore['readFileAsBase64'] = (uri) =>
  FileSystem.readAsStringAsync(uri, { encoding: 'base64' });

export const writeFileAsBase64: FileStore['writeFileAsBase64'] = (uri, base64) =>
  FileSystem.writeAsStringAsync(uri, base64, { encoding: 'base64' });

export const createViewUri: FileStore['createViewUri'] = async (uri) => uri;
export const releaseViewUri: FileStore['releaseViewUri'] = () => {};

export const downloadFile: FileStore['downloadFile'] = async (download) => {
  const { url, destination, headers, signal, onProgress } = download;
  assertPrivacyNetworkAllowed();
  if (signal?.aborted) throw new Error(DOWNLOAD_CANCELLED_MESSAGE);

  const partFile = `${destination}.part`;
  const transfer = FileSystem.createDownloadResumable(
    url,
    partFile,
    { headers, sessionType: FileSystem.FileSystemSessionType.FOREGROUND },
    ({ totalBytesWritten, totalBytesExpectedToWrite }) =>
      onProgress?.({
        writtenBytes: totalBytesWritten,
        expectedBytes: totalBytesExpectedToWrite > 0 ? totalBytesExpectedToWrite : undefined,
      }),
  );
  const cancel = () => void transfer.cancelAsync().catch(() => {});
  signal?.addEventListener('abort', cancel);
  try {
    const answer = await transfer.downloadAsync();
    if (!answer) throw new Error(DOWNLOAD_CANCELLED_MESSAGE);
    await moveFile({ from: partFile, to: destination });
    return { uri: destination, status: answer.status };
  } catch (failure) {
    await deleteFile(partFile).catch(() => {});
    throw failure;
  } finally {
    signal?.removeEventListener('abort', cancel);
    cancel(); // A finished transfer lets go of its progress listener only so.
  }
};

export const uploadFileAsBinaryFile: FileStore['uploadFileAsBinaryFile'] = async ({
  url,
  fileUri,
  headers,
}) => {
  assertPrivacyNetworkAllowed();
  const { status, body } = await FileSystem.uploadAsync(url, fileUri, {
    httpMethod: 'PUT',
    uploadType: FileSystem.FileSystemUploadType.BINARY_CONTENT,
    sessionType: FileSystem.FileSystemSessionType.FOREGROUND,
    headers,
  });
  return { status, body };
};

export const uploadBase64AsBinaryFile: FileStore['uploadBase64AsBinaryFile'] = async ({
  url,
  base64,
  headers,
  tempFileName,
}) => {
  assertPrivacyNetworkAllowed();
  const root = getCacheDirectory() || getDocumentDirectory();
  if (!root) throw new Error('FILE_SYSTEM_CACHE_UNAVAILABLE');
  const folder = root + UPLOADS_FOLDER;

  const name = tempFileName
    .trim()
    .replace(/[^A-Za-z0-9._-]/g, '-')
    .replace(/-+/g, '-');
  // The random id keeps uploads of one name apart, and a name of dots from meaning a folder.
  const fileUri = `${folder}${createRandomId()}-${name || `upload-${Date.now()}.bin`}`;
  try {
    await makeDirectory(folder, { intermediates: true });
    await writeFileAsBase64(fileUri, base64);
    return await uploadFileAsBinaryFile({ url, fileUri, headers });
  } finally {
    await deleteFile(fileUri).catch(() => {});
  }
};
