import { extractRussianLookupTokens, type OnDemandTtsDescriptor } from '@/contracts';
import type { WordbookFavoriteItem } from './vocabRecords';

/** A word that can be looked up, as it is written and as the dictionary is asked for it. */
export type LookupTarget = { label: string; query: string };

const RUSSIAN_WORD = /[а-яё\u0301]+(?:-[а-яё\u0301]+)*/gi;

/** Every Russian word of the item; for one without any, what its wordbook says to look up. */
export function wordbookLookupTargets({
  displayWord,
  detailQuery,
}: Pick<WordbookFavoriteItem, 'displayWord' | 'detailQuery'>): LookupTarget[] {
  const words = displayWord.match(RUSSIAN_WORD) ?? [];
  const targets = words.flatMap((label): LookupTarget[] => {
    const [query] = extractRussianLookupTokens(label);
    return query ? [{ label, query }] : [];
  });
  if (targets.length > 0) return targets;

  const written = displayWord.trim();
  const query = detailQuery?.trim() || written;
  return query ? [{ label: written || query, query }] : [];
}

/** The meaning without the grammar notes at its beginning. */
export function cleanWordbookDefinition(definition: string | null | undefined): string {
  return (definition ?? '')
    .replace(/^\s*(?:\[[^\]]*\]\s*)+/, '')
    .replace(/[;；]\s*/g, '；')
    .replace(/\s+/g, ' ')
    .trim();
}

/** "从零开口 - 第1单元": the wordbook and the item's place in it. */
export function describeWordbookPlace({
  collectionTitle,
  section,
  unit,
  sortOrder,
}: Pick<WordbookFavoriteItem, 'collectionTitle' | 'section' | 'unit' | 'sortOrder'>): string {
  const number = Number.isFinite(sortOrder) ? `序号 ${sortOrder + 1}` : '';
  const place = (section || unit || number).trim();
  return [(collectionTitle ?? '').trim(), place].filter(Boolean).join(' - ');
}

export const isUnavailable = ({ availability }: WordbookFavoriteItem) => availability === 'wordbook_deleted';

/** What to have spoken of the item; nothing when its wordbook is gone. */
export function wordbookFavoriteAudioDescriptor(
  item: WordbookFavoriteItem,
): OnDemandTtsDescriptor | undefined {
  if (isUnavailable(item)) return undefined;
  const { sourceType, beginnerVillage, collectionId, collectionItemId } = item;
  if (sourceType !== 'beginnerVillage') {
    return { sourceType: 'wordbook_item_field', collectionId, collectionItemId, field: 'display' };
  }
  if (!beginnerVillage) return undefined;
  const { releaseId, vocabularyItemId } = beginnerVillage;
  return { sourceType: 'beginner_village', releaseId, vocabularyItemId, field: 'word' };
}
