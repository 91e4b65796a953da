import { useEffect } from 'react';
import { claimDatabases } from '@/platform/storage/databaseClaim';
import { deleteLeftoverRecordings } from '@/storage/followReadingHistory';
import { deleteLeftoverPhotos } from '@/storage/photoSolverHistory';
import { clearScenarioDialogueReplies } from '@/storage/scenarioDialogueReplies';
import { deleteVoiceFiles } from '@/storage/passingFiles';

/** The start has better things to do. */
const REMOVAL_DELAY_MS = 60_000;

/** Removes files that a killed application has left without a record. What stays is tried at the next start. */
export function useLeftoverFileRemoval() {
  useEffect(() => {
    // At once, before anyone can speak. Answers can be heard again only while their conversation is open.
    claimDatabases()
      .then(() => Promise.allSettled([deleteVoiceFiles(), clearScenarioDialogueReplies()]))
      .catch(() => {});
    const timer = setTimeout(() => {
      void Promise.allSettled([deleteLeftoverRecordings(), deleteLeftoverPhotos()]);
    }, REMOVAL_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);
}
