import { useState } from 'react';
import {
  pickPlatformImageFromLibrary,
  takePendingPlatformImage,
  type PickedImage,
} from '@/platform/pictures/imagePicker';
import { useAppPathname } from '@/platform/router';
import { getCurrentSession } from '@/session/storedSession';
import { createPreference } from '@/storage/createPreference';
import type { CaptureSource } from './capturedImage';
import { deleteUnusedPictures, holdPictures, whileHoldingPictures } from './pictureUse';

// A phone that is short of memory ends the application while its gallery lies over it. The next start gets the chosen
// picture, and finds here the page that asked for it.
const askingPage = createPreference<object, string>({
  getKey: () => 'brisvanel:picture-asked-for-on',
  parse: (path) => path,
});

let recovered: { path: string; session: number; picked: PickedImage; release: () => void } | undefined;

/** A picture whose learner has left since is for nobody. */
function isRecoveredFor(path: string): boolean {
  if (recovered && recovered.session !== getCurrentSession()) {
    recovered.release();
    recovered = undefined;
  }
  return recovered?.path === path;
}

/** Opens the gallery, unless a picture is left from before the last start. */
export async function pickPicture(path: string): Promise<PickedImage> {
  if (isRecoveredFor(path)) {
    const { picked, release } = recovered!;
    recovered = undefined;
    release();
    return picked;
  }
  askingPage.save({}, path).catch(() => {});
  try {
    // A picture that comes from the cloud may arrive after its page has closed.
    return await whileHoldingPictures(pickPlatformImageFromLibrary);
  } finally {
    askingPage.clear({}).catch(() => {});
  }
}

/**
 * Part of every start: the page to open, if a picture has been chosen for it and was never handed over. All other
 * pictures that the last run has left are deleted.
 */
export async function recoverPickedPicture(): Promise<string | undefined> {
  const path = await askingPage.read({});
  if (path) {
    await askingPage.clear({});
    const picked = await takePendingPlatformImage();
    if (!picked.canceled) {
      recovered = { path, session: getCurrentSession(), picked, release: holdPictures() };
      return path;
    }
  }
  await deleteUnusedPictures();
  return undefined;
}

/** Whence the page takes a picture now, if at all. It begins with one that was recovered for it. */
export function useCaptureSource() {
  const path = useAppPathname();
  return useState<CaptureSource | undefined>(() => (isRecoveredFor(path) ? 'library' : undefined));
}
