import type {
  ChineseHeadwordLookup,
  ChineseLookupExample,
  DictionaryPhraseMatch,
} from '../dictionaryRecords';
import { resultBlockLemma, type DictionaryResultBlock } from '../entryTexts/dictionaryResultBlocks';

/** A Russian word or phrase that the dictionary knows under the headword. */
export type ChineseHeadwordResultItem = Place &
  ({ kind: 'word'; block: DictionaryResultBlock } | { kind: 'phrase'; match: DictionaryPhraseMatch });

/** Under which definition, counted from 0, and where within it. */
type Place = { definitionOrder: number; sortOrder: number };

/** One definition of the headword, with what belongs to it. */
export type ChineseHeadwordResultGroup = {
  /** Counts from 0. */
  definitionOrder: number;
  /** Absent where there are only examples. */
  definitionText?: string;
  title: string;
  items: ChineseHeadwordResultItem[];
  examples: ChineseLookupExample[];
};

export function buildChineseHeadwordResultGroups(
  blocks: DictionaryResultBlock[],
  phraseMatches: DictionaryPhraseMatch[],
  chineseLookup: ChineseHeadwordLookup | undefined,
): ChineseHeadwordResultGroup[] {
  const { definitions = [], examples = [] } = chineseLookup ?? {};
  const words = blocks.flatMap((block, index) =>
    getPlaces(block.match, index).map((place) => ({ kind: 'word' as const, block, ...place })),
  );
  const phrases = phraseMatches.flatMap((match, index) =>
    getPlaces(match, blocks.length + index).map((place) => ({ kind: 'phrase' as const, match, ...place })),
  );
  const items = [...words, ...phrases];

  const orders = new Set([
    ...definitions.keys(),
    ...[...items, ...examples].map(({ definitionOrder }) => definitionOrder),
  ]);
  return [...orders]
    .sort((a, b) => a - b)
    .map((definitionOrder) => {
      const belongsHere = (place: Place) => place.definitionOrder === definitionOrder;
      const definitionText = definitions[definitionOrder];
      return {
        definitionOrder,
        definitionText,
        title: definitionText ? `${definitionOrder + 1}.` : '相关例句',
        items: items.filter(belongsHere).sort(bySortOrder),
        examples: examples.filter(belongsHere).sort(bySortOrder),
      };
    });
}

/** None for what was not found by its Chinese headword. */
function getPlaces(
  match: (Partial<Place> & { matchedBy: string }) | undefined,
  defaultSortOrder: number,
): Place[] {
  if (match?.matchedBy !== 'chineseHeadword') return [];
  const { definitionOrder = 0, sortOrder = defaultSortOrder } = match;
  return [{ definitionOrder, sortOrder }];
}

const bySortOrder = (a: Place, b: Place) => a.sortOrder - b.sortOrder;

/** A piece of a definition; with an item, it leads to that item. */
export type ChineseLookupDefinitionSegment = { text: string; item?: ChineseHeadwordResultItem };

/** Cuts a definition so that the words and phrases in it that the dictionary knows can be opened. */
export function buildChineseLookupDefinitionSegments({
  definitionText = '',
  items,
}: ChineseHeadwordResultGroup): ChineseLookupDefinitionSegment[] {
  // "1) книга" is numbered already.
  const text = definitionText.replace(/^\s*\d+\s*[).、．）]\s*/, '');
  if (!text) return [];

  // The longest first: «в конце концов» must not fall to «в».
  const longestFirst = [...items].sort(
    (a, b) => getItemText(b).length - getItemText(a).length || bySortOrder(a, b),
  );
  const owners = new Map<string, ChineseHeadwordResultItem>();
  for (const item of longestFirst) {
    const key = foldText(getItemText(item));
    if (key.trim() && !owners.has(key)) owners.set(key, item);
  }
  if (owners.size === 0) return [{ text }];

  const segments: ChineseLookupDefinitionSegment[] = [];
  let end = 0;
  const anyOwner = new RegExp([...owners.keys()].map(escapePattern).join('|'), 'giu');
  for (const { 0: found, index } of text.matchAll(anyOwner)) {
    const item = owners.get(foldText(found));
    const next = index + found.length;
    if (!item || isWithinWord(text, index) || isWithinWord(text, next)) continue;
    if (index > end) segments.push({ text: text.slice(end, index) });
    // A phrase stays on one line.
    segments.push({ text: item.kind === 'phrase' ? found.replace(/\s/g, '\u00A0') : found, item });
    end = next;
  }
  if (end < text.length) segments.push({ text: text.slice(end) });
  return segments;
}

function getItemText(item: ChineseHeadwordResultItem): string {
  return item.kind === 'word' ? resultBlockLemma(item.block) : item.match.text;
}

function foldText(text: string): string {
  return text.normalize('NFKC').toLowerCase();
}

function escapePattern(text: string): string {
  return text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
}

/** Whether letters stand on both sides of this place. */
function isWithinWord(text: string, place: number): boolean {
  return /^\p{L}{2}$/u.test(text.slice(Math.max(0, place - 1), place + 1));
}
