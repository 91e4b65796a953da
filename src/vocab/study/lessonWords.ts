import type { VocabStudyGroup, VocabStudyItem } from '../vocabRecords';

/** The lesson's words for a screen. One whose learned mark is on its way counts as learned. */
export function listLessonWords(
  words: VocabStudyItem[] | undefined,
  collectionId: string,
  itemIdOnItsWay?: string,
): VocabStudyItem[] {
  return (words ?? []).map((word) => {
    const learned = word.learned || word.collectionItemId === itemIdOnItsWay;
    // The same record means the same card, which then isn't drawn again.
    if (word.collectionId && word.learned === learned) return word;
    // Some sources leave it out: then it is the lesson's.
    return { ...word, collectionId: word.collectionId || collectionId, learned };
  });
}

/** The cached lesson, once the server has taken a learned mark. */
export function countLearnedWord(group: VocabStudyGroup, collectionItemId: string): VocabStudyGroup {
  const isNew = group.words.some((word) => word.collectionItemId === collectionItemId && !word.learned);
  if (!isNew) return group;
  const { totalWords } = group.progress;
  const learnedWords = Math.min(totalWords, group.progress.learnedWords + 1);
  return {
    ...changeLessonWord(group, collectionItemId, { learned: true }),
    progress: { ...group.progress, learnedWords, completed: learnedWords >= totalWords },
  };
}

export function changeLessonWord(
  group: VocabStudyGroup,
  collectionItemId: string,
  changes: Partial<Pick<VocabStudyItem, 'learned' | 'favorited'>>,
): VocabStudyGroup {
  const words = group.words.map((word) =>
    word.collectionItemId === collectionItemId ? { ...word, ...changes } : word,
  );
  return { ...group, words };
}
