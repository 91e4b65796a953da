import * as v from 'valibot';
import { listOf, numberOrZero, recordOrEmpty } from './answers';

/** One page of a page-numbered server list. */
export type PagedPage<Item> = { items: Item[]; meta: PagedPageMeta };

/** Without these figures, the page is the only one. */
export type PagedPageMeta = v.InferOutput<typeof PagedPageMeta>;
export const PagedPageMeta = v.object({
  /** Counted from 1. */
  page: numberOrZero,
  pageSize: numberOrZero,
  /** Items in the whole list. */
  total: numberOrZero,
  totalPages: numberOrZero,
});

export function pageOf<Item>(item: v.GenericSchema<unknown, Item>) {
  return v.object({ items: listOf(item), meta: recordOrEmpty(PagedPageMeta) });
}
