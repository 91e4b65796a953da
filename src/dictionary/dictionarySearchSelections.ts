import {
  buildDictionaryChineseSearchHistoryItem,
  type DictionarySearchHistoryItem,
} from '@/storage/dictionarySearchHistory';
import { beginnerVillage, featuredTools, type HomeToolEntry } from '@/ui/toolCatalogue';
import { getChineseLookupRoute, type ChineseLookupRoute } from './dictionaryDestinations';
import type { DictionaryResultBlock } from './dictionaryResultBlocks';
import { resultBlockLemma } from './dictionaryResultBlocks';
import type { DictionarySearchIntent } from './dictionarySearchIntent';

/** Tells the word's page which entry is meant. An empty text, or "none", leaves it open. */
export type DictionaryDetailRouteParams = {
  q: string;
  /** The inflected form that the learner looked up. */
  lookupForm: string;
  paradigmId: string;
  partOfSpeech: string;
  sourceFile: string;
  wordStableKey: string;
};

export function buildDictionaryDetailParams(block: DictionaryResultBlock): DictionaryDetailRouteParams {
  const { match, variants = [], detail } = block;
  const entry = match?.entry;
  // A headword with several entries opens with all of them.
  const isOneEntry = variants.length < 2;
  const wordStableKey = (isOneEntry && entry?.wordStableKey) || '';
  const matchedForm = match?.matchedForms[0]?.surface ?? match?.matchedText ?? '';
  return {
    q: resultBlockLemma(block),
    lookupForm: match?.matchedBy === 'form' ? matchedForm : '',
    paradigmId: entry?.paradigmId ?? detail?.paradigmId ?? 'none',
    partOfSpeech: isOneEntry ? (entry?.partOfSpeechCode ?? detail?.partOfSpeech ?? '') : '',
    sourceFile: entry?.sourceFile ?? detail?.source.files[0] ?? '',
    wordStableKey: wordStableKey.startsWith('local:') ? '' : wordStableKey,
  };
}

export type ChineseHeadwordSelection = {
  historyItem: DictionarySearchHistoryItem;
  route: ChineseLookupRoute;
};

export function getChineseHeadwordSelection(
  headword: string,
  now = Date.now(),
): ChineseHeadwordSelection | undefined {
  const route = getChineseLookupRoute(headword);
  return route && { historyItem: buildDictionaryChineseSearchHistoryItem(route.params.q, now), route };
}

export type ExternalLookupAction = {
  label: string;
  source: 'qianyix' | 'bkrs';
  route: { pathname: '/external-dictionary'; params: { q: string; source: 'qianyix' | 'bkrs' } };
};

export type MissingRussianWordExternalLookupEntry = { actions: ExternalLookupAction[] };

/** Leads to the outside dictionaries when nobody here knows the word. */
export function getMissingRussianWordExternalLookupEntry({
  resolved,
  configured,
  intent,
  wordResultCount,
  phraseResultCount,
}: {
  resolved: boolean;
  configured: boolean | undefined;
  intent: DictionarySearchIntent;
  wordResultCount: number;
  phraseResultCount: number;
}): MissingRussianWordExternalLookupEntry | undefined {
  const isMissing = resolved && configured !== false && wordResultCount + phraseResultCount === 0;
  if (!isMissing || intent.kind !== 'russianWord') return undefined;

  const buildAction = (label: string, source: ExternalLookupAction['source']): ExternalLookupAction => ({
    label,
    source,
    route: { pathname: '/external-dictionary', params: { q: intent.query, source } },
  });
  return { actions: [buildAction('千亿查询', 'qianyix'), buildAction('大БКРС查询', 'bkrs')] };
}

/** The tools of the home screen whose title or description holds the text. */
export function getHomeSearchMatches(text: string): HomeToolEntry[] {
  const wanted = text.trim().toLowerCase();
  if (!wanted) return [];
  return [...featuredTools, ...beginnerVillage].filter(({ title, description }) =>
    `${title} ${description}`.toLowerCase().includes(wanted),
  );
}
