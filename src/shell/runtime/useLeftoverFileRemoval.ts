import { useEffect } from 'react';
import { deleteLeftoverRecordings } from '@/storage/followReadingHistory';
import { deleteLeftoverPhotos } from '@/storage/photoSolverHistory';
import { deleteVoiceFiles } from '@/storage/voiceFiles';

/** The start has better things to do. */
const REMOVAL_DELAY_MS = 60_000;

/** Removes files that a killed application has left without a record. What stays is tried at the next start. */
export function useLeftoverFileRemoval() {
  useEffect(() => {
    void deleteVoiceFiles().catch(() => {}); // At once, before anyone can speak.
    const timer = setTimeout(() => {
      void Promise.allSettled([deleteLeftoverRecordings(), deleteLeftoverPhotos()]);
    }, REMOVAL_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);
}
