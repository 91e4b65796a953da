import { useEffect, useRef, useState } from 'react';

import {
  DEFAULT_VOCAB_STUDY_GROUP_SIZE,
  readVocabStudyGroupSizePreference,
  writeVocabStudyGroupSizePreference,
} from './groupSize';

/** How many words a lesson has, as the learner chose for this wordbook on this device. */
export function useGroupSize(userId: string, collectionId: string) {
  const [groupSize, setGroupSize] = useState(DEFAULT_VOCAB_STUDY_GROUP_SIZE);
  const isChosen = useRef(false);

  useEffect(() => {
    let isWanted = true;
    readVocabStudyGroupSizePreference({ collectionId, userId }).then(
      (stored) => {
        if (isWanted && !isChosen.current) setGroupSize(stored);
      },
      // Then the usual size will do.
      () => {},
    );
    return () => void (isWanted = false);
  }, [collectionId, userId]);

  function saveGroupSize(size: number) {
    isChosen.current = true;
    setGroupSize(size);
    // Where it can't be kept, it holds while the screen is open.
    writeVocabStudyGroupSizePreference({ collectionId, groupSize: size, userId }).catch(() => {});
  }
  return [groupSize, saveGroupSize] as const;
}
