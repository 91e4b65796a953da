import type { VocabLearnedRequest, VocabStudyGroup, VocabStudyItem } from '../vocabRecords';

/** A lesson's words, each with its wordbook. Some sources leave it out: then it is the lesson's. */
export function listLessonWords(words: VocabStudyItem[] | undefined, collectionId: string): VocabStudyItem[] {
  // The same record means the same card, which then isn't drawn again.
  return (words ?? []).map((word) => (word.collectionId ? word : { ...word, collectionId }));
}

/** A cached lesson, once the server has taken a learned mark. */
export function countLearnedWord(
  group: VocabStudyGroup,
  { collectionId, collectionItemId }: Pick<VocabLearnedRequest, 'collectionId' | 'collectionItemId'>,
): VocabStudyGroup {
  const isNew = listLessonWords(group.words, collectionId).some(
    (word) =>
      word.collectionId === collectionId && word.collectionItemId === collectionItemId && !word.learned,
  );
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
