/*
 * Routes one favourite change to the API call that fits the kind of item and hands back that
 * call's result. The idempotency key comes from the caller and goes along on every path.
 */
import {
  removeWordbookFavoriteItem,
  saveWordbookFavoriteItem,
  setBeginnerVillageVocabularyFavorite,
} from './vocabLearningApi';
import type { BeginnerItem, WordbookItem } from './vocabQueries';

/** Marks an item of a wordbook, or of the beginner village, as a favourite, or no longer. */
export function writeFavorite(
  accessToken: string,
  item: WordbookItem | BeginnerItem,
  isFavorite: boolean,
  idempotencyKey: string,
) {
  // This key alone tells the two kinds apart, so a WordbookItem must not gain a field of that
  // name.
  if ('vocabularyItemId' in item) {
    const { releaseId, topicId, vocabularyItemId } = item;
    return setBeginnerVillageVocabularyFavorite(
      accessToken,
      releaseId,
      topicId,
      vocabularyItemId,
      isFavorite,
      idempotencyKey,
    );
  }
  const { collectionId, collectionItemId } = item;
  return isFavorite
    ? saveWordbookFavoriteItem(accessToken, { collectionId, collectionItemId, idempotencyKey })
    : removeWordbookFavoriteItem(accessToken, collectionId, collectionItemId, idempotencyKey);
}
