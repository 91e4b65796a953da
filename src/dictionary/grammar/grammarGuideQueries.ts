import { keepPreviousData, queryOptions } from '@tanstack/react-query';

import type { AuthState } from '@/session/authState';
import {
  fetchAllGrammarGuidePoints,
  fetchGrammarGuidePointDetail,
  fetchGrammarGuideQuiz,
  type GrammarGuideFilters,
} from './grammarGuideApi';

/** Guests read the guide too; quizzes are for learners. */
type Reader = Pick<AuthState, 'accessToken' | 'user'>;

const idOf = ({ user }: Reader) => user?.id ?? 'guest';

export const grammarGuideQueryKeys = {
  /** Marks and progress are part of every answer, so a change concerns them all. */
  all: ['grammar-guide'] as const,
  points: (reader: Reader, filters: GrammarGuideFilters) =>
    [...grammarGuideQueryKeys.all, idOf(reader), filters] as const,
  point: (reader: Reader, pointId: string) =>
    [...grammarGuideQueryKeys.all, 'detail', idOf(reader), pointId] as const,
  wholeGuide: (reader: Reader) => [...grammarGuideQueryKeys.all, 'next-point', idOf(reader)] as const,
  quiz: (reader: Reader, pointId: string) =>
    [...grammarGuideQueryKeys.all, 'quiz', idOf(reader), pointId] as const,
};

export function buildGrammarPointsQuery(reader: Reader, filters: GrammarGuideFilters) {
  return queryOptions({
    queryKey: grammarGuideQueryKeys.points(reader, filters),
    queryFn: ({ signal }) => fetchAllGrammarGuidePoints(filters, reader.accessToken, signal),
    placeholderData: keepPreviousData,
  });
}

export function buildGrammarPointQuery(reader: Reader, pointId: string) {
  return queryOptions({
    queryKey: grammarGuideQueryKeys.point(reader, pointId),
    queryFn: ({ signal }) => fetchGrammarGuidePointDetail(pointId, reader.accessToken, signal),
    enabled: pointId !== '',
  });
}

/** The point that follows in the guide, if any. */
export function buildNextGrammarPointQuery(reader: Reader, pointId: string) {
  return queryOptions({
    queryKey: grammarGuideQueryKeys.wholeGuide(reader),
    queryFn: ({ signal }) => fetchAllGrammarGuidePoints({}, reader.accessToken, signal),
    enabled: pointId !== '',
    select: ({ items }) => {
      const place = items.findIndex(({ id }) => id === pointId);
      return place < 0 ? null : (items[place + 1] ?? null);
    },
  });
}

export function buildGrammarQuizQuery(reader: Reader, pointId: string) {
  return queryOptions({
    queryKey: grammarGuideQueryKeys.quiz(reader, pointId),
    queryFn: ({ signal }) => fetchGrammarGuideQuiz(reader.accessToken!, pointId, signal),
    enabled: Boolean(reader.accessToken && pointId),
  });
}
