import { type AnswerShape, orEmpty } from './answerShape';

/** One page of a page-numbered server list. */
export type PagedPage<Item> = { items: Item[]; meta: PagedPageMeta };

export type PagedPageMeta = {
  /** Counted from 1. */
  page: number;
  pageSize: number;
  /** Items in the whole list. */
  total: number;
  totalPages: number;
};

/** Without these figures, the page is the only one. */
export const PAGE_META: AnswerShape<PagedPageMeta> = {
  page: orEmpty(0),
  pageSize: orEmpty(0),
  total: orEmpty(0),
  totalPages: orEmpty(0),
};

export function pageOf<Item>(item: AnswerShape<Item>): AnswerShape<PagedPage<Item>> {
  return { items: [item], meta: orEmpty(PAGE_META) } as AnswerShape<PagedPage<Item>>;
}
