import type { UserVocabSort } from '../src/dictionary/dictionaryRecords';
import type { ExamPaperWrongSort } from '../src/exam/examPaperRecords';
import { ApiError } from './apiError';

type Mistake = { wrongCount: number };

const COMPARATORS: Record<UserVocabSort | ExamPaperWrongSort, (a: Mistake, b: Mistake) => number> = {
  default: () => 0,
  wrong_count_desc: (a, b) => b.wrongCount - a.wrongCount,
};

/** In the order that the application asks for; `default` leaves them as they are. */
export function sortMistakes<Item extends Mistake>(items: readonly Item[], sort = 'default'): Item[] {
  if (!Object.hasOwn(COMPARATORS, sort)) {
    throw new ApiError(400, `没有这种排序：${sort}`, 'unknown-sort');
  }
  return items.toSorted(COMPARATORS[sort as keyof typeof COMPARATORS]);
}
