import type { ActiveWordbooksResponse, VocabBook, VocabStudySourceType } from './vocabRecords';

/** What rows and cards show of a wordbook. */
export type VocabBookSummary = {
  id: string;
  slug: string;
  title: string;
  subtitle: string;
  level: string;
  coverImageUrl?: string;
  totalWords: number;
  learnedWords: number;
  sourceType: VocabStudySourceType;
  pinned: boolean;
  removable: boolean;
  startDisabled: boolean;
};

const TYPE_LABELS = new Map([
  ['textbook', '教材'],
  ['exam', '考试'],
  ['topic', '主题'],
  ['difficulty', '难度'],
  ['official', '官方'],
]);

export function mapVocabBookSummary(book: VocabBook): VocabBookSummary {
  const { id, slug, title, coverImageUrl, totalWords, learnedWords } = book;
  return {
    id,
    slug,
    title,
    subtitle: describeWordbook(book),
    level: book.level ?? '未分级',
    coverImageUrl,
    totalWords,
    learnedWords,
    sourceType: book.sourceType ?? 'wordCollection',
    pinned: book.pinned ?? false,
    removable: book.removable ?? true,
    startDisabled: totalWords === 0,
  };
}

/** The wordbook's own words, else its type and size. */
export function describeWordbook({ description, type, totalWords }: VocabBook): string {
  return description ?? `${TYPE_LABELS.get(type) ?? '词书'} · ${totalWords} 个公开词条`;
}

/** Pinned wordbooks as the server sends them, then the others, the latest studied first. */
export function orderActiveWordbooks(books: VocabBook[]): VocabBook[] {
  const getActivityTime = ({ progressUpdatedAt, selectedAt }: VocabBook) =>
    Date.parse(progressUpdatedAt || selectedAt || '') || 0;
  return [
    ...books.filter(({ pinned }) => pinned),
    ...books
      .filter(({ pinned }) => !pinned)
      .sort((one, other) => getActivityTime(other) - getActivityTime(one)),
  ];
}

export function getLearnedPercent({
  totalWords,
  learnedWords,
}: {
  totalWords: number;
  learnedWords: number;
}): number {
  return totalWords > 0 ? Math.min(100, Math.round((learnedWords / totalWords) * 100)) : 0;
}

/** The wordbook's own page. It draws what it is given while it asks for more. */
export function getWordbookRoute({
  id,
  slug,
  title,
  totalWords,
  learnedWords,
  level,
}: Pick<VocabBook, 'id' | 'slug' | 'title' | 'totalWords' | 'learnedWords' | 'level'>) {
  return {
    pathname: '/vocab',
    params: {
      bookId: id,
      collectionId: id,
      slug,
      title,
      totalWords: String(totalWords),
      learnedWords: String(learnedWords),
      level: level ?? '未分级',
    },
  };
}

/** How many wordbooks a learner may study at a time, and whether one more fits. */
export function getSelection(active: ActiveWordbooksResponse | undefined) {
  const { items = [], selectionLimit: limit = 3, selectedCount = items.length } = active ?? {};
  return { limit, canAddMore: active?.canAddMore ?? selectedCount < limit };
}

export function describeSelectionLimit(limit: number): string {
  return `当前最多可选择 ${limit} 本词书，请先取消一本再添加。`;
}
