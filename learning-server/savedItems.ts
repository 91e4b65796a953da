import { nowIso } from '../src/contracts';
import type { Learner } from './learners';

export type SavedItem = { key: string; savedAt: string; wrongCount: number };

export type SavedItems = ReturnType<typeof createSavedItems>;

/** What each learner has saved of one kind (words, articles, …), the newest first. */
export function createSavedItems() {
  const itemsByLearner = new Map<string, SavedItem[]>();
  const list = (learner: Learner) => itemsByLearner.get(learner.id) ?? [];
  const find = (learner: Learner, key: string) => list(learner).find((item) => item.key === key);

  return {
    list,
    find,
    has: (learner: Learner, key: string) => Boolean(find(learner, key)),
    /** `wrongAnswers`: how many wrong answers in exercises put the item here. */
    save(learner: Learner, key: string, wrongAnswers = 0) {
      const earlier = find(learner, key);
      if (earlier) return void (earlier.wrongCount += wrongAnswers);
      const item = { key, savedAt: nowIso(), wrongCount: wrongAnswers };
      itemsByLearner.set(learner.id, [item, ...list(learner)]);
    },
    remove(learner: Learner, key: string) {
      itemsByLearner.set(
        learner.id,
        list(learner).filter((item) => item.key !== key),
      );
    },
  };
}
