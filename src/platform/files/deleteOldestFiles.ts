import { deleteFile, getFileInfo, listDirectory } from './fileStore';

/** Leaves in a directory what was written last, up to so many bytes. */
export async function deleteOldestFiles(directory: string, maxBytes: number): Promise<void> {
  const uris = await listDirectory(directory);
  const files = await Promise.all(uris.map(async (uri) => ({ uri, ...(await getFileInfo(uri)) })));
  files.sort((a, b) => (b.modifiedAt ?? 0) - (a.modifiedAt ?? 0));
  let bytes = 0;
  for (const { uri, size = 0 } of files) {
    bytes += size;
    if (bytes > maxBytes) await deleteFile(uri);
  }
}
