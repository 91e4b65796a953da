import type { GenericSchema } from 'valibot';
import { createApiClient, type ApiClientOptions } from '@/session/apiClient';
import { type PagedPage, pageOf } from '@/session/pagedAnswer';

export type FavoritesPageRequest = {
  page: number;
  pageSize: number;
  /** Asks which of these are saved, in place of all favourites. Only the first `MAX_TARGET_IDS` count. */
  targetIds?: string[];
  signal?: AbortSignal;
};

export const MAX_TARGET_IDS = 50;

/** One kind of favourites. The paths tell what is saved, the texts and the error class whose service it is. */
export function createFavoritesApi<Favorite, Status>({
  listPath,
  getItemPath,
  favorite,
  status,
  ...clientOptions
}: ApiClientOptions & {
  listPath: string;
  favorite: GenericSchema<unknown, Favorite>;
  status: GenericSchema<unknown, Status>;
  /** Gets the id as it stands in a path. */
  getItemPath: (encodedId: string) => string;
}) {
  const { fetchJson } = createApiClient(clientOptions);
  const pathOf = (id: string) => getItemPath(encodeURIComponent(id));
  return {
    fetchPage: (
      accessToken: string,
      { page, pageSize, targetIds = [], signal }: FavoritesPageRequest,
    ): Promise<PagedPage<Favorite>> =>
      fetchJson(listPath, {
        accessToken,
        query: { page, pageSize, targetIds: targetIds.slice(0, MAX_TARGET_IDS).join(',') || undefined },
        signal,
        schema: pageOf(favorite),
      }),
    fetchStatus: (accessToken: string, id: string, signal?: AbortSignal): Promise<Status> =>
      fetchJson(pathOf(id), { accessToken, signal, schema: status }),
    save: (accessToken: string, id: string, body: { idempotencyKey: string }): Promise<Status> =>
      fetchJson(pathOf(id), { accessToken, method: 'POST', body, schema: status }),
    remove: (accessToken: string, id: string, idempotencyKey: string): Promise<Status> =>
      fetchJson(pathOf(id), { accessToken, method: 'DELETE', query: { idempotencyKey }, schema: status }),
  };
}
