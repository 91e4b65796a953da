import type { RecordingOptions } from 'expo-audio';
import { PlatformRecordingPresets } from '@/platform/sound/audioRecorder';
import { getFileInfo, readFileAsBase64 } from '@/platform/files/fileStore';
import type { FileInfo } from '@/platform/files/fileStore.types';
import { getOperatingSystem } from '@/platform/operatingSystem';

/** For the recorder of a voice that is sent on as a file, and drawn while it is heard. */
export const VOICE_FILE_RECORDING_OPTIONS: RecordingOptions = {
  ...PlatformRecordingPresets.LOW_QUALITY,
  directory: 'document',
  isMeteringEnabled: true,
};

export type VoiceFileRecordingFormat = { extension: string; mimeType: string };

export function getVoiceFileRecordingFormat(platform = getOperatingSystem()): VoiceFileRecordingFormat {
  switch (platform) {
    case 'android':
      return { extension: '.3gp', mimeType: 'audio/3gpp' };
    case 'web':
      return { extension: '.webm', mimeType: 'audio/webm' };
    default:
      return { extension: '.m4a', mimeType: 'audio/mp4' };
  }
}

export type VoiceRecordingFileContent = { audioBase64: string; mimeType: string; size?: number };

const ATTEMPTS = 8;
const NOT_READY = '录音文件还没有准备好，请重新录音。';

/** Reads a recording once the device has finished writing it, which is a moment after it was stopped. */
export async function readStableVoiceRecordingFile(uri: string): Promise<VoiceRecordingFileContent> {
  const { mimeType } = getVoiceFileRecordingFormat();
  // A browser's recording is complete once it has an address.
  if (uri.startsWith('blob:')) {
    const { exists, size } = await getFileInfo(uri);
    if (!exists || !size) throw new Error(NOT_READY);
    return { audioBase64: await readFileAsBase64(uri), mimeType, size };
  }

  let last: FileInfo = { exists: false };
  let failure: unknown = new Error(NOT_READY);
  for (let attempt = 0; attempt < ATTEMPTS; attempt += 1) {
    try {
      const now = await getFileInfo(uri);
      if (shouldReadStableVoiceRecordingFile(now, last)) {
        const audioBase64 = await readFileAsBase64(uri);
        const after = await getFileInfo(uri).catch(() => now);
        const isStable = after.size === undefined || now.size === undefined || after.size === now.size;
        if (isStable && audioBase64) return { audioBase64, mimeType, size: now.size };
        last = after;
      } else last = now;
    } catch (problem) {
      failure = problem;
    }
    await new Promise((resolve) => setTimeout(resolve, 140 + 80 * attempt));
  }
  throw failure;
}

/** Whether nothing was written between two looks at the file. Some devices tell no size. */
export function shouldReadStableVoiceRecordingFile(now: FileInfo, before: FileInfo): boolean {
  if (!now.exists) return false;
  return now.size === undefined ? before.exists : now.size > 0 && now.size === before.size;
}
