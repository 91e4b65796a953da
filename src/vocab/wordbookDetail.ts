import { type AppRouteParams, readRouteText } from '@/platform/router';
import { readWholeNumber } from '@/storage/readWholeNumber';
import { VOCAB_STUDY_DEFAULT_COLLECTION_ID } from './study/lessonAddress';
import type { VocabBook } from './vocabRecords';
import { describeWordbook } from './wordbooks';

/** What the page of a wordbook shows. */
export type VocabDetailBook = {
  id: string;
  title: string;
  subtitle: string;
  level: string;
  totalWords: number;
  learnedWords: number;
  coverImageUrl: string | null;
  tags: string[];
};

/** Says what neither the route nor the catalogue does. */
const STARTER_VOCAB_BOOK: VocabDetailBook = {
  id: VOCAB_STUDY_DEFAULT_COLLECTION_ID,
  title: '俄语入门 1200',
  subtitle: '字母、问候、数字和日常高频词',
  level: 'A1',
  totalWords: 1200,
  learnedWords: 326,
  coverImageUrl: null,
  tags: [],
};

/** No server tells these yet: they are the same for every wordbook. */
export const WORDBOOK_FIGURES = {
  dailyTargetWords: 24,
  streakDays: 7,
  sampleWords: ['привет', 'спасибо', 'молоко'],
};

/** The wordbook as the page before described it, for as long as the catalogue isn't there. */
export function readRouteBook(params: AppRouteParams): VocabDetailBook {
  const readCount = (name: 'totalWords' | 'learnedWords') => {
    if (params[name] === undefined) return STARTER_VOCAB_BOOK[name];
    // An empty text is a number too: none.
    const count = readWholeNumber(readRouteText(params[name]) || 0) ?? -1;
    return count >= 0 ? count : STARTER_VOCAB_BOOK[name];
  };
  const { title, level } = params;
  return {
    ...STARTER_VOCAB_BOOK,
    id: readRouteText(params.collectionId) || readRouteText(params.bookId) || STARTER_VOCAB_BOOK.id,
    title: typeof title === 'string' ? title : STARTER_VOCAB_BOOK.title,
    level: typeof level === 'string' ? level : STARTER_VOCAB_BOOK.level,
    totalWords: readCount('totalWords'),
    learnedWords: readCount('learnedWords'),
    coverImageUrl: readRouteText(params.coverImageUrl) || null,
  };
}

/** The wordbook itself, which a route may name by its id or its slug. */
export function findCatalogueBook(
  books: VocabBook[] | undefined,
  routeId: string,
  slug: string,
): VocabBook | undefined {
  return books?.find((book) => book.id === routeId || book.slug === routeId || (slug && book.slug === slug));
}

export function mergeCatalogueBook(routeBook: VocabDetailBook, book: VocabBook | undefined): VocabDetailBook {
  if (!book) return routeBook;
  const { id, title, totalWords, learnedWords, coverImageUrl, tags } = book;
  return {
    id,
    title,
    subtitle: describeWordbook(book),
    level: book.level || routeBook.level,
    totalWords,
    learnedWords,
    coverImageUrl: coverImageUrl ?? null,
    tags: tags.map(({ name }) => name),
  };
}
