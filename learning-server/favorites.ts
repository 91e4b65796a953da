import type { FastifyInstance } from 'fastify';
import { ApiError } from './apiError';
import { cutPage, type PageQuery } from './cutPage';
import type { Learner } from './learners';
import type { SavedItems } from './savedItems';
import type { World } from './world';

type FavoritesOptions = {
  /** The list; with `targetIds` only those of them that are saved. */
  listPath: string;
  /** One item's state, with ":id" in it. */
  itemPath: string;
  /** What the application calls the id: "articleId". */
  idName: string;
  saved: SavedItems;
  /** The item as lists show it. */
  find: (id: string) => object | undefined;
};

type ItemParams = { Params: { id: string } };

/** Saving, removing and listing is the same for whatever can be saved. */
export function registerFavorites(
  api: FastifyInstance,
  { learners, writes }: World,
  { listPath, itemPath, idName, saved, find }: FavoritesOptions,
): void {
  api.get<{ Querystring: PageQuery & { targetIds?: string } }>(listPath, async (request) => {
    const targetIds = request.query.targetIds?.split(',');
    const items = saved
      .list(learners.require(request))
      .filter(({ key }) => !targetIds || targetIds.includes(key))
      .flatMap(({ key, savedAt }) => {
        const item = find(key);
        return item ? [{ ...item, savedAt }] : [];
      });
    return cutPage(items, request.query);
  });

  function describeState(learner: Learner, id: string) {
    if (!find(id)) throw new ApiError(404, '内容不存在或已下线。', 'not-found');
    const item = saved.find(learner, id);
    return { [idName]: id, saved: Boolean(item), status: item ? 'saved' : 'removed', savedAt: item?.savedAt };
  }

  api.get<ItemParams>(itemPath, async (request) =>
    describeState(learners.require(request), request.params.id),
  );
  api.post<ItemParams & { Body: { idempotencyKey: string } }>(itemPath, async (request) => {
    const learner = learners.require(request);
    const { id } = request.params;
    return writes.answerOnce(learner, request.body.idempotencyKey, () => {
      saved.save(learner, id);
      return describeState(learner, id);
    });
  });
  api.delete<ItemParams & { Querystring: { idempotencyKey: string } }>(itemPath, async (request) => {
    const learner = learners.require(request);
    const { id } = request.params;
    return writes.answerOnce(learner, request.query.idempotencyKey, () => {
      saved.remove(learner, id);
      return describeState(learner, id);
    });
  });
}
