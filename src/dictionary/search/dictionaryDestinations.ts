import { isPhraseStableKey } from '@/contracts';
import { countChineseCharacters, isPureChineseText, limitDictionarySearchQuery } from './dictionaryQuery';

/** The offline index and the server know no longer Chinese headwords. */
const CHINESE_LOOKUP_MAX_CHARACTERS = 8;

export type DictionarySearchDestination = {
  kind: 'dictionarySearch';
  pathname: '/dictionary-search';
  params: { q: string };
};

/** Where a text typed on another screen is looked up. */
export function resolveDictionarySearchDestination(text: string): DictionarySearchDestination {
  const query = limitDictionarySearchQuery(text).trim();
  const q = query.normalize(isPureChineseText(query) ? 'NFKC' : 'NFC');
  return { kind: 'dictionarySearch', pathname: '/dictionary-search', params: { q } };
}

export type ChineseLookupRoute = { pathname: '/chinese-lookup'; params: { q: string } };

/** Nothing unless the text is a Chinese headword. */
export function getChineseLookupRoute(text: string): ChineseLookupRoute | undefined {
  const q = limitDictionarySearchQuery(text).normalize('NFKC').trim();
  if (!isPureChineseText(q) || countChineseCharacters(q) > CHINESE_LOOKUP_MAX_CHARACTERS) return undefined;
  return { pathname: '/chinese-lookup', params: { q } };
}

export type PhraseDetailRoute = { pathname: '/phrase-detail'; params: { phraseStableKey: string } };

/** Nothing for a key that no phrase can have. */
export function getPhraseDetailRoute(phraseStableKey?: string): PhraseDetailRoute | undefined {
  const key = phraseStableKey?.trim() ?? '';
  return isPhraseStableKey(key)
    ? { pathname: '/phrase-detail', params: { phraseStableKey: key } }
    : undefined;
}
