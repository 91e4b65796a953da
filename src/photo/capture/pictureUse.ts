import { deletePictureFiles } from '@/storage/passingFiles';

let uses = 0;

/**
 * The phone's camera, gallery and crop editor keep every picture as a file. Each use holds on to them until it calls the
 * function that it gets here: the last one leaves none behind.
 */
export function holdPictures(): () => void {
  uses += 1;
  return () => {
    uses -= 1;
    // The next step may hold on to them in the same moment.
    setTimeout(() => void deleteUnusedPictures().catch(() => {}));
  };
}

export async function deleteUnusedPictures(): Promise<void> {
  if (uses === 0) await deletePictureFiles();
}

/** For work that may outlive its page. */
export async function whileHoldingPictures<Result>(work: () => Promise<Result>): Promise<Result> {
  const release = holdPictures();
  return work().finally(release);
}
