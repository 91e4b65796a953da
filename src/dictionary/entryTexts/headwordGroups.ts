import { compareTexts } from '../compareTexts';
import type { DictionaryWordEntry, DictionaryWordMatch } from '../dictionaryRecords';

/** What a reader sees as one headword, though the sources may hold several entries for it. */
export type DictionaryHeadwordGroup = {
  key: string;
  /** The best match; also the first of `variants`. */
  primary: DictionaryWordMatch;
  variants: DictionaryWordMatch[];
};

/** Entries with this key in common are one headword: «печь» the oven and «печь» to bake, but not «за́мок» and «замо́к». */
export function grammarHeadwordGroupKey({
  lemma,
  stress,
}: Pick<DictionaryWordEntry, 'lemma' | 'stress'>): string {
  const bareLemma = lemma
    .normalize('NFD')
    .replace(/[\u0300-\u036F^]/g, '')
    .toLowerCase()
    .trim();
  const marks = Array.from((stress || lemma).normalize('NFD')).flatMap((character, place) =>
    /[\u0300-\u036F^]/.test(character) ? `${place}:${character}` : [],
  );
  return `ru:${bareLemma}:${classifyCase(lemma)}:${marks.join()}`;
}

type CaseClass = 'none' | 'upper' | 'lower' | 'title' | 'mixed';

function classifyCase(lemma: string): CaseClass {
  const letters = lemma.replace(/[^а-яё]/gi, '');
  const [first = '', rest = ''] = [letters.slice(0, 1), letters.slice(1)];
  if (!letters) return 'none';
  if (letters === letters.toUpperCase()) return 'upper';
  if (letters === letters.toLowerCase()) return 'lower';
  return first === first.toUpperCase() && rest === rest.toLowerCase() ? 'title' : 'mixed';
}

/** In the order in which the headwords first occur. */
export function groupGrammarSearchResults(matches: DictionaryWordMatch[]): DictionaryHeadwordGroup[] {
  const groups = new Map<string, DictionaryHeadwordGroup>();
  for (const match of matches) {
    const key = grammarHeadwordGroupKey(match.entry);
    const group = groups.get(key);
    if (group) group.variants.push(match);
    else groups.set(key, { key, primary: match, variants: [match] });
  }
  return [...groups.values()].map(({ key, primary, variants }) => {
    const sorted = variants.sort(compareMatches);
    return { key, primary: sorted[0] ?? primary, variants: sorted };
  });
}

const MATCH_ORDER = ['lemma', 'form', 'definition'];
const PART_OF_SPEECH_ORDER = [
  'noun',
  'verb',
  'infinitive',
  'adjective',
  'adverb',
  'conjunction',
  'pronoun',
  'numeral',
  'preposition',
  'particle',
];

function compareMatches(a: DictionaryWordMatch, b: DictionaryWordMatch): number {
  return (
    rank(MATCH_ORDER, a.matchedBy) - rank(MATCH_ORDER, b.matchedBy) ||
    Number(isDefined(b.entry)) - Number(isDefined(a.entry)) ||
    rank(PART_OF_SPEECH_ORDER, a.entry.partOfSpeechCode) -
      rank(PART_OF_SPEECH_ORDER, b.entry.partOfSpeechCode) ||
    compareTexts(a.entry.wordStableKey ?? '', b.entry.wordStableKey ?? '')
  );
}

/** What the order doesn't name comes last. */
function rank(order: string[], value: string): number {
  const place = order.indexOf(value);
  return place < 0 ? order.length : place;
}

function isDefined({ translations = [] }: DictionaryWordEntry): boolean {
  return translations.some(({ definitions }) => definitions.length > 0);
}
