import { countEssayWords } from '@/contracts';
import type { ExamPaperQuestion } from '../examPaperRecords';

/** 84 字 · 建议 80–120 */
export function describeWordCount(
  text: string,
  { minWordCount, maxWordCount }: Pick<ExamPaperQuestion, 'minWordCount' | 'maxWordCount'>,
): string {
  const count = `${countEssayWords(text)} 字`;
  if (!minWordCount && !maxWordCount) return count;
  return `${count} · 建议 ${minWordCount ?? 0}–${maxWordCount ?? '不限'}`;
}
