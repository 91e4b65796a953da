import { buildVocabCorrectionTarget, type DictionaryDetailRequest } from '@/dictionary';
import { vocabDetailTargets } from '../studyItems';
import type { VocabStudyItem } from '../vocabRecords';
import type { LessonAddress } from './lessonAddress';
import type { VocabFavoriteTarget } from './useVocabFavorite';

type Item = Pick<VocabStudyItem, 'collectionId' | 'collectionItemId'>;

/** Where the favourite button keeps an item of this lesson. */
export function getFavoriteTarget({ source }: LessonAddress, item: Item): VocabFavoriteTarget {
  const { sourceType, releaseId, topicId } = source;
  const { collectionId, collectionItemId } = item;
  if (sourceType !== 'beginnerVillage') return { wordbookFavorite: { collectionId, collectionItemId } };
  if (!releaseId || !topicId) return {};
  return { beginnerVillageFavorite: { releaseId, topicId, vocabularyItemId: collectionItemId } };
}

/** What a report of an error in the item is about; nothing when the route lacks its ids. */
export function getCorrectionTarget({ source }: LessonAddress, item: Item & { questionId?: string }) {
  const { sourceType, releaseId, topicId } = source;
  const { collectionId, collectionItemId, questionId } = item;
  return buildVocabCorrectionTarget({
    sourceType,
    collectionId,
    collectionItemId,
    releaseId,
    topicId,
    questionId,
  });
}

/** Opens the item's entry in the dictionary's sheet. */
export function buildDetailRequest(
  { source }: LessonAddress,
  item: Pick<VocabStudyItem, 'detailQuery' | 'displayWord' | 'wordStableKey'>,
): DictionaryDetailRequest {
  return {
    q: item.detailQuery || item.displayWord,
    wordStableKey: item.wordStableKey ?? undefined,
    targets: vocabDetailTargets(item, source.sourceType),
  };
}
