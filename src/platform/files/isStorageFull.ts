import { deleteFile, getCacheDirectory, getDocumentDirectory, writeFileAsBase64 } from './fileStore';

/** A quarter of a megabyte: without so much room, no sound can be kept. */
const PROBE = 'A'.repeat(350_000);

let probes = 0;

/** For a file that couldn't be written: each device says so in words of its own, or blames the connection. */
export async function isStorageFull(): Promise<boolean> {
  const probe = `${getCacheDirectory() || getDocumentDirectory()}storage-${(probes += 1)}.probe`;
  try {
    await writeFileAsBase64(probe, PROBE);
    return false;
  } catch {
    return true;
  } finally {
    await deleteFile(probe).catch(() => {});
  }
}
