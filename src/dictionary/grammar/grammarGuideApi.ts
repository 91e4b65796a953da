import * as v from 'valibot';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import type { AskerToken } from '@/session/asker';
import {
  type GrammarCategory,
  GrammarGuideAnswerResult,
  GrammarGuidePoint,
  GrammarGuidePointList,
  GrammarGuideQuiz,
} from './grammarGuideRecords';

export class MobileGrammarGuideApiError extends MobileApiError {}

const grammarGuideApi = createApiClient({
  errorClass: MobileGrammarGuideApiError,
  noAnswerMessage: (url) => `无法连接语法宝典服务，请确认 API 已启动。当前请求地址：${url}`,
  refusalMessage: '语法宝典请求失败，请稍后重试。',
});

export type GrammarGuideFilters = {
  keyword?: string;
  categoryType?: GrammarCategory;
  favoriteOnly?: boolean;
};

type PageRequest = { page?: number; pageSize?: number };

const PAGE_SIZE = 100;

export function fetchGrammarGuidePoints(
  { keyword, categoryType, favoriteOnly, page, pageSize }: GrammarGuideFilters & PageRequest,
  accessToken: AskerToken,
  signal?: AbortSignal,
): Promise<GrammarGuidePointList> {
  const query = { keyword: keyword || undefined, categoryType, favoriteOnly, page, pageSize };
  return grammarGuideApi.fetchJson('/grammar-guide/points', {
    query,
    accessToken,
    signal,
    schema: GrammarGuidePointList,
  });
}

/** The whole list, as if it were one page. */
export async function fetchAllGrammarGuidePoints(
  filters: GrammarGuideFilters,
  accessToken: AskerToken,
  signal?: AbortSignal,
): Promise<GrammarGuidePointList> {
  const fetchPage = (page: number) =>
    fetchGrammarGuidePoints({ ...filters, page, pageSize: PAGE_SIZE }, accessToken, signal);

  const first = await fetchPage(1);
  const { total, totalPages } = first.meta;
  if (totalPages <= 1) return first;
  const others = await Promise.all(
    Array.from({ length: totalPages - 1 }, (_, place) => fetchPage(place + 2)),
  );
  return {
    ...first,
    items: [first, ...others].flatMap(({ items }) => items),
    meta: { ...first.meta, pageSize: total, totalPages: 1 },
  };
}

export function fetchGrammarGuidePointDetail(
  pointId: string,
  accessToken: AskerToken,
  signal?: AbortSignal,
): Promise<{ point: GrammarGuidePoint }> {
  return grammarGuideApi.fetchJson(getPointPath(pointId), {
    accessToken,
    signal,
    schema: v.object({ point: GrammarGuidePoint }),
  });
}

export async function saveGrammarGuideFavorite(
  accessToken: string,
  pointId: string,
  body: { idempotencyKey: string },
): Promise<void> {
  await grammarGuideApi.fetchAnswer(`${getPointPath(pointId)}/favorite`, {
    accessToken,
    method: 'POST',
    body,
  });
}

export async function removeGrammarGuideFavorite(
  accessToken: string,
  pointId: string,
  idempotencyKey: string,
): Promise<void> {
  await grammarGuideApi.fetchAnswer(`${getPointPath(pointId)}/favorite`, {
    accessToken,
    method: 'DELETE',
    query: { idempotencyKey },
  });
}

export function fetchGrammarGuideQuiz(
  accessToken: string,
  pointId: string,
  signal?: AbortSignal,
): Promise<GrammarGuideQuiz> {
  return grammarGuideApi.fetchJson(`${getPointPath(pointId)}/quiz`, {
    accessToken,
    signal,
    schema: GrammarGuideQuiz,
  });
}

export function submitGrammarGuideAnswer(
  accessToken: string,
  pointId: string,
  body: Pick<GrammarGuideAnswerResult, 'questionId' | 'selectedOptionId'> & { idempotencyKey: string },
): Promise<GrammarGuideAnswerResult> {
  return grammarGuideApi.fetchJson(`${getPointPath(pointId)}/quiz/answers`, {
    accessToken,
    method: 'POST',
    body,
    schema: GrammarGuideAnswerResult,
  });
}

function getPointPath(pointId: string): string {
  return `/grammar-guide/points/${encodeURIComponent(pointId)}`;
}
