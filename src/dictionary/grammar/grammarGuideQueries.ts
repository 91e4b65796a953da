import { queryOptions, skipToken } from '@tanstack/react-query';

import type { Asker } from '@/session/asker';
import {
  fetchAllGrammarGuidePoints,
  fetchGrammarGuidePointDetail,
  fetchGrammarGuideQuiz,
  type GrammarGuideFilters,
} from './grammarGuideApi';

export const grammarGuideQueryKeys = {
  /** Marks and progress are part of every answer, so a change concerns them all. */
  all: ['grammar-guide'] as const,
  points: ({ userId }: Asker, filters: GrammarGuideFilters) =>
    [...grammarGuideQueryKeys.all, userId, filters] as const,
  point: ({ userId }: Asker, pointId: string) =>
    [...grammarGuideQueryKeys.all, 'detail', userId, pointId] as const,
  wholeGuide: ({ userId }: Asker) => [...grammarGuideQueryKeys.all, 'next-point', userId] as const,
  quiz: ({ userId }: Asker, pointId: string) =>
    [...grammarGuideQueryKeys.all, 'quiz', userId, pointId] as const,
};

export function buildGrammarPointsQuery(reader: Asker, filters: GrammarGuideFilters) {
  return queryOptions({
    queryKey: grammarGuideQueryKeys.points(reader, filters),
    queryFn: ({ signal }) => fetchAllGrammarGuidePoints(filters, reader.accessToken, signal),
    // Another filter's points stay in sight, never another learner's.
    placeholderData: (points, query) => (query?.queryKey[1] === reader.userId ? points : undefined),
  });
}

export function buildGrammarPointQuery(reader: Asker, pointId: string) {
  return queryOptions({
    queryKey: grammarGuideQueryKeys.point(reader, pointId),
    queryFn: ({ signal }) => fetchGrammarGuidePointDetail(pointId, reader.accessToken, signal),
    enabled: pointId !== '',
  });
}

/** The point that follows in the guide, if any. */
export function buildNextGrammarPointQuery(reader: Asker, pointId: string) {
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

/** Guests read the guide too; quizzes are for learners. */
export function buildGrammarQuizQuery(reader: Asker, pointId: string) {
  return queryOptions({
    queryKey: grammarGuideQueryKeys.quiz(reader, pointId),
    queryFn:
      reader.accessToken && pointId
        ? ({ signal }) => fetchGrammarGuideQuiz(reader.accessToken, pointId, signal)
        : skipToken,
  });
}
