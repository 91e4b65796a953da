const DEFAULT_PAGE_SIZE = 20;

export type PageQuery = { page?: string; pageSize?: string };

/** One page of a list, counted from 1, and where it stands in it. */
export function cutPage<Item>(all: Item[], query: PageQuery) {
  const page = Math.max(1, Number(query.page) || 1);
  const pageSize = Math.max(1, Number(query.pageSize) || DEFAULT_PAGE_SIZE);
  const total = all.length;
  return {
    items: all.slice((page - 1) * pageSize, page * pageSize),
    meta: { page, pageSize, total, totalPages: Math.ceil(total / pageSize) },
  };
}
