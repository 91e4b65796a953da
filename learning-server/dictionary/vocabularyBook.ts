import type { Learner } from '../learners';

type SavedItem = { key: string; wrongCount: number };

export type VocabularyBook = ReturnType<typeof createVocabularyBook>;

/** What each learner keeps for review, the newest first; one for words and one for phrases. */
export function createVocabularyBook() {
  const itemsByLearner = new Map<string, SavedItem[]>();
  /** A write that is repeated under its key is done already. */
  const doneWrites = new Set<string>();

  const list = (learner: Learner) => itemsByLearner.get(learner.id) ?? [];

  function isRepeated(learner: Learner, idempotencyKey: string): boolean {
    const write = `${learner.id} ${idempotencyKey}`;
    if (doneWrites.has(write)) return true;
    doneWrites.add(write);
    return false;
  }

  return {
    list,
    has: (learner: Learner, key: string) => list(learner).some((item) => item.key === key),
    /** `isWrongAnswer`: an exercise puts the word here because the learner got it wrong. */
    save(learner: Learner, key: string, { idempotencyKey = '', isWrongAnswer = false } = {}) {
      if (idempotencyKey && isRepeated(learner, idempotencyKey)) return;
      const earlier = list(learner).find((item) => item.key === key);
      if (earlier) earlier.wrongCount += Number(isWrongAnswer);
      else itemsByLearner.set(learner.id, [{ key, wrongCount: Number(isWrongAnswer) }, ...list(learner)]);
    },
    remove(learner: Learner, key: string, idempotencyKey: string) {
      if (isRepeated(learner, idempotencyKey)) return;
      itemsByLearner.set(
        learner.id,
        list(learner).filter((item) => item.key !== key),
      );
    },
  };
}
