import {
  deleteFile,
  getDocumentDirectory,
  getFileInfo,
  makeDirectory,
  writeFileAsBase64,
} from '@/platform/files/fileStore';

const EXTENSIONS: Record<string, string> = {
  'audio/wav': '.wav',
  'audio/x-wav': '.wav',
  'audio/mpeg': '.mp3',
  'audio/mp3': '.mp3',
};

const getFolder = () => `${getDocumentDirectory()}brisvanel/scenario-dialogue/`;

export function audioExtensionForMimeType(mimeType?: string): string {
  return EXTENSIONS[mimeType ?? ''] ?? '.audio';
}

/** Players want a file: writes an answer's sound into one of its own, and gives its address. */
export async function createScenarioDialoguePlaybackUri(
  audioBase64: string,
  mimeType: string,
): Promise<string> {
  if (!audioBase64?.trim()) throw new Error('语音为空，请重试。');
  const folder = getFolder();
  const name = `${Date.now()}-${Math.random().toString(36).slice(2)}`;
  const uri = folder + name + audioExtensionForMimeType(mimeType);
  await makeDirectory(folder, { intermediates: true }).catch(() => {}); // Writing will show what is wrong.
  await writeFileAsBase64(uri, audioBase64);
  const { exists, size = 0 } = await getFileInfo(uri);
  if (!exists || size === 0) throw new Error('语音文件写入失败，请重试。');
  return uri;
}

/** Of all learners on this phone: the files don't tell whose they are. */
export function clearScenarioDialogueReplies(): Promise<void> {
  return deleteFile(getFolder());
}
