import { type AppRouteParams, readRouteText } from '@/platform/router';
import { readWholeNumber } from '@/storage/readWholeNumber';
import { VOCAB_STUDY_DEFAULT_COLLECTION_ID } from './study/lessonAddress';
import type { VocabBook } from './vocabRecords';
import { describeWordbook } from './wordbooks';

/** What the page of a wordbook shows. What nobody has told yet is absent. */
export type VocabDetailBook = {
  id: string;
  title: string;
  subtitle?: string;
  level?: string;
  totalWords?: number;
  learnedWords?: number;
  coverImageUrl?: string | null;
  tags: string[];
};

/**
 * The wordbook as the page before described it, for as long as the catalogue isn't there. Anybody can write an address:
 * it names no picture.
 */
export function readRouteBook(params: AppRouteParams): VocabDetailBook {
  const readCount = (name: 'totalWords' | 'learnedWords') => {
    if (params[name] === undefined) return undefined;
    // An empty text is a number too: none.
    const count = readWholeNumber(readRouteText(params[name]) || 0) ?? -1;
    return count >= 0 ? count : undefined;
  };
  const { title, level } = params;
  return {
    id:
      readRouteText(params.collectionId) || readRouteText(params.bookId) || VOCAB_STUDY_DEFAULT_COLLECTION_ID,
    title: typeof title === 'string' && title.trim() ? title : '词书',
    level: typeof level === 'string' ? level : undefined,
    totalWords: readCount('totalWords'),
    learnedWords: readCount('learnedWords'),
    tags: [],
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
