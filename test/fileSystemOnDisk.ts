import fs from 'node:fs/promises';
import { mkdtempSync } from 'node:fs';
import os from 'node:os';
import path from 'node:path';

// Stands in for 'expo-file-system/legacy', with real files in a folder of the machine:
//   jest.mock('expo-file-system/legacy', () => jest.requireActual('../../test/fileSystemOnDisk'));
// Each operation is a jest.fn, so that a test can make one fail.
const root = mkdtempSync(path.join(os.tmpdir(), 'documents-'));
afterAll(() => fs.rm(root, { recursive: true, force: true }));

// Like a phone, which reads "%3A" in an address as ":".
const toPath = (uri: string) => decodeURIComponent(uri.replace('file://', ''));

export const documentDirectory = `file://${root}/`;

export const makeDirectoryAsync = jest.fn(async (uri: string, options?: { intermediates?: boolean }) => {
  await fs.mkdir(toPath(uri), { recursive: options?.intermediates });
});
export const copyAsync = jest.fn(({ from, to }: { from: string; to: string }) =>
  fs.copyFile(toPath(from), toPath(to)),
);
export const moveAsync = jest.fn(({ from, to }: { from: string; to: string }) =>
  fs.rename(toPath(from), toPath(to)),
);
export const deleteAsync = jest.fn((uri: string, options?: { idempotent?: boolean }) =>
  fs.rm(toPath(uri), { recursive: true, force: options?.idempotent }),
);
export const getInfoAsync = jest.fn(async (uri: string) => {
  const info = await fs.stat(toPath(uri)).catch(() => null);
  return info ? { exists: true, size: info.size } : { exists: false };
});
export const readAsStringAsync = jest.fn((uri: string) => fs.readFile(toPath(uri), 'base64'));
export const writeAsStringAsync = jest.fn((uri: string, text: string) =>
  fs.writeFile(toPath(uri), text, 'base64'),
);

/** What lies in the documents folder, as paths under it. */
export async function listDocuments(): Promise<string[]> {
  const entries = await fs.readdir(root, { recursive: true, withFileTypes: true });
  return entries
    .filter((entry) => entry.isFile())
    .map((entry) => path.relative(root, path.join(entry.parentPath, entry.name)))
    .sort();
}
