import { useEffect, useState } from 'react';

import type { VocabPracticeMode } from '@/contracts';
import {
  DEFAULT_VOCAB_PRACTICE_MODE,
  readStoredVocabPracticeMode,
  saveStoredVocabPracticeMode,
} from '@/storage/vocabPracticeMode';
import { useAppToast } from '@/ui/layers/AppToast';

export type PracticeModes = Record<string, VocabPracticeMode>;

/** How each wordbook, or topic, is studied: as the learner chose last on this device. */
export function usePracticeModes(userId: string, collectionIds: string[]) {
  const { showToast } = useAppToast();
  const [stored, setStored] = useState({ userId, modes: {} as PracticeModes });
  // They win over what is still being read.
  const [chosen, setChosen] = useState<PracticeModes>({});
  const nameChoice = (collectionId: string) => JSON.stringify([userId, collectionId]);

  const idList = JSON.stringify(collectionIds);
  useEffect(() => {
    let isWanted = true;
    const ids: string[] = JSON.parse(idList);
    Promise.all(ids.map((collectionId) => readStoredVocabPracticeMode({ collectionId, userId }))).then(
      (modes) => {
        if (!isWanted) return;
        setStored({ userId, modes: Object.fromEntries(ids.map((id, place) => [id, modes[place]!])) });
      },
      // The learner chooses anew.
      () => {},
    );
    return () => void (isWanted = false);
  }, [idList, userId]);

  const storedModes = stored.userId === userId ? stored.modes : {};
  const modes: PracticeModes = Object.fromEntries(
    collectionIds.map((id) => [id, chosen[nameChoice(id)] ?? storedModes[id] ?? DEFAULT_VOCAB_PRACTICE_MODE]),
  );
  return {
    modes,
    changeMode(collectionId: string, mode: VocabPracticeMode) {
      setChosen((earlier) => ({ ...earlier, [nameChoice(collectionId)]: mode }));
      saveStoredVocabPracticeMode({ collectionId, mode, userId }).catch(() =>
        showToast('背词模式已切换，但本地保存失败，请稍后再试。', { tone: 'error' }),
      );
    },
  };
}
