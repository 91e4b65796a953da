import type { FastifyInstance, FastifyRequest } from 'fastify';
import { ApiError } from './apiError';
import { cutPage, type PageQuery } from './cutPage';
import type { SavedItems } from './savedItems';
import type { World } from './world';

type FavoritesOptions = {
  /** The list; with `targetIds` only those of them that are saved. */
  listPath: string;
  /** One item's state, with ":id" in it. */
  itemPath: string;
  /** What the application calls the id: "articleId". */
  idName: string;
  /** What it calls an item's being saved, if not "saved". */
  stateName?: string;
  saved: SavedItems;
  /** The item as lists show it. */
  find: (id: string, request: FastifyRequest) => object | undefined;
};

type ItemParams = { Params: { id: string } };

/** Saving, removing and listing is the same for whatever can be saved. */
export function registerFavorites(
  api: FastifyInstance,
  { learners, writes }: World,
  { listPath, itemPath, idName, stateName = 'saved', saved, find }: FavoritesOptions,
): void {
  api.get<{ Querystring: PageQuery & { targetIds?: string } }>(listPath, async (request) => {
    const targetIds = request.query.targetIds?.split(',');
    const items = saved
      .list(learners.require(request))
      .filter(({ key }) => !targetIds || targetIds.includes(key))
      .flatMap(({ key, savedAt }) => {
        const item = find(key, request);
        return item ? [{ ...item, savedAt }] : [];
      });
    return cutPage(items, request.query);
  });

  function describeState(request: FastifyRequest<ItemParams>) {
    const { id } = request.params;
    const item = saved.find(learners.require(request), id);
    if (!find(id, request)) throw new ApiError(404, '内容不存在或已下线。', 'not-found');
    const status = item ? 'saved' : 'removed';
    return { [idName]: id, [stateName]: Boolean(item), status, savedAt: item?.savedAt };
  }

  api.get<ItemParams>(itemPath, async (request) => describeState(request));
  api.post<ItemParams & { Body: { idempotencyKey: string } }>(itemPath, async (request) => {
    const learner = learners.require(request);
    return writes.answerOnce(learner, request.body.idempotencyKey, () => {
      saved.save(learner, request.params.id);
      return describeState(request);
    });
  });
  api.delete<ItemParams & { Querystring: { idempotencyKey: string } }>(itemPath, async (request) => {
    const learner = learners.require(request);
    return writes.answerOnce(learner, request.query.idempotencyKey, () => {
      saved.remove(learner, request.params.id);
      return describeState(request);
    });
  });
}
