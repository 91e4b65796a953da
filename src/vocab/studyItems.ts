import { normalizeOnDemandTtsText, type OnDemandTtsDescriptor } from '@/contracts';
import type { DictionaryDetailTarget } from '@/dictionary';
import type {
  VocabAudioField,
  VocabChoiceOption,
  VocabChoiceQuestion,
  VocabChoiceWord,
  VocabStudyItem,
} from './vocabRecords';

/** The word as screens show it. What is spoken is `displayWord`. */
export function vocabStudyDisplayWord({
  stress,
  displayWord,
}: Pick<VocabStudyItem, 'stress' | 'displayWord'>): string {
  return stress?.trim() || displayWord;
}

/** The item's entry in the dictionary. The server may make a missing one for a wordbook's item. */
export function vocabDetailTargets(
  item: Partial<VocabStudyItem> | VocabChoiceWord,
  sourceType?: string,
): DictionaryDetailTarget[] {
  const { collectionId, collectionItemId, phraseStableKey }: Partial<VocabStudyItem> = item;
  const { displayWord = '', detailQuery = '', wordStableKey } = item;
  const generationSource =
    sourceType !== 'beginnerVillage' && collectionId && collectionItemId
      ? ({ type: 'wordbook', collectionId, collectionItemId } as const)
      : undefined;

  if (item.itemType === 'phrase') {
    const q = (displayWord || detailQuery).trim();
    return [
      { entryType: 'phrase', generationSource, label: q, phraseStableKey: phraseStableKey ?? undefined, q },
    ];
  }
  const q = (detailQuery || displayWord).trim();
  const label = displayWord || q;
  return [{ entryType: 'word', generationSource, label, wordStableKey: wordStableKey ?? undefined, q }];
}

/** Where a lesson begins: at the first unlearned item, or at the last one when all are learned. */
export function findInitialStudyItemIndex<Item>(
  items: readonly Item[],
  isLearned: (item: Item) => boolean,
): number {
  const place = items.findIndex((item) => !isLearned(item));
  return place < 0 ? Math.max(0, items.length - 1) : place;
}

/** The next unlearned item; one past the end when none follows. */
export function findNextUnlearnedStudyItemIndex<Item>(
  items: readonly Item[],
  fromIndex: number,
  isLearned: (item: Item) => boolean,
): number {
  const place = items.findIndex((item, index) => index > fromIndex && !isLearned(item));
  return place < 0 ? items.length : place;
}

/**
 * The item to study: the one at `index` or, where that is learned, the next unlearned one, round the end of the list;
 * one past the end when all are learned.
 */
export function findCurrentStudyItemIndex<Item>(
  items: readonly Item[],
  index: number,
  isLearned: (item: Item) => boolean,
): number {
  const following = findNextUnlearnedStudyItemIndex(items, index - 1, isLearned);
  return following < items.length ? following : findNextUnlearnedStudyItemIndex(items, -1, isLearned);
}

/** One thing to be heard of an item. */
export type VocabAudioSegment = {
  /** Names it for page audio and for players. */
  id: string;
  field: VocabAudioField;
  language: 'ru-RU' | 'zh-CN';
  text: string;
  /** What it is, in Chinese. */
  title: string;
} & (
  | { kind: 'audio'; sourceUri: string; descriptor?: undefined }
  | { kind: 'tts'; descriptor: OnDemandTtsDescriptor; sourceUri?: undefined }
);

const SEGMENTS = [
  { field: 'display', property: 'displayWord', language: 'ru-RU', title: '单词' },
  { field: 'definition', property: 'definitionPreview', language: 'zh-CN', title: '释义' },
  { field: 'example_source', property: 'exampleSourceText', language: 'ru-RU', title: '例句' },
  { field: 'example_target', property: 'exampleTargetText', language: 'zh-CN', title: '例句释义' },
] as const;

/** The word, its meaning, its example and that one's translation, as far as the item has them. */
export function buildVocabAudioSegments(item: VocabStudyItem): VocabAudioSegment[] {
  const { collectionId, collectionItemId, audioAssets, audioFallbackDescriptors } = item;
  return SEGMENTS.flatMap(({ field, property, language, title }): VocabAudioSegment[] => {
    const text = normalizeOnDemandTtsText(item[property] ?? '');
    if (!text) return [];
    const segment = { id: `wordbook:${collectionItemId}:${field}`, field, language, text, title };

    const recording =
      audioAssets?.[field]?.playbackUrl || (field === 'display' ? wordbookItemAudioUrl(item) : null);
    if (recording) return [{ ...segment, kind: 'audio', sourceUri: recording }];

    const fallback = audioFallbackDescriptors?.[field];
    if (!fallback && item.wordbookTtsFallbackEnabled === false) return [];
    const own = { sourceType: 'wordbook_item_field', collectionId, collectionItemId, field } as const;
    return [{ ...segment, kind: 'tts', descriptor: fallback ?? own }];
  });
}

/** The recording of the word itself. */
export function wordbookItemAudioUrl(item: Partial<VocabStudyItem>): string | null {
  const url = item.playbackUrl?.trim() || item.audioUrl?.trim();
  if (url) return url;
  const [bucket, endpoint, key] = [item.ossBucket, item.ossEndpoint, item.audioObjectKey].map((part) =>
    part?.trim(),
  );
  return bucket && endpoint && key ? `https://${bucket}.${endpoint}/${key}` : null;
}

export function vocabChoiceWordDisplayText({ word }: VocabChoiceQuestion): string {
  return word.stressText?.trim() || word.displayWord;
}

/** An option and, once the answer is given, what it is called in the other direction. */
export function vocabChoiceOptionDisplayTexts(
  question: VocabChoiceQuestion,
  option: VocabChoiceOption,
  questions: readonly VocabChoiceQuestion[],
  isSubmitted: boolean,
): { primaryText: string; secondaryText: string | null } {
  const primaryText = readOptionText(question, option);
  if (!isSubmitted) return { primaryText, secondaryText: null };

  const opposite = questions.find(
    ({ collectionItemId, questionType }) =>
      collectionItemId === question.collectionItemId && questionType !== question.questionType,
  );
  const sameOption = opposite?.options.find(({ key }) => key === option.key);
  const text = opposite && sameOption ? readOptionText(opposite, sameOption) : '';
  return { primaryText, secondaryText: text && text !== primaryText ? text : null };
}

function readOptionText(
  question: VocabChoiceQuestion,
  { distractorSource, text }: VocabChoiceOption,
): string {
  const isWordAskedFor = question.questionType === 'word' && distractorSource === 'correct';
  return isWordAskedFor ? vocabChoiceWordDisplayText(question) : text;
}
