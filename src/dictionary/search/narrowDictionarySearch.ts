import { removeRussianAccents } from '@/contracts';
import { compareTexts } from '../compareTexts';
import type { DictionaryPhraseMatch, DictionarySearchResponse } from '../dictionaryRecords';
import type { DictionarySearchMode } from '../dictionaryApi';
import { classifyDictionarySearchIntent, dictionarySearchModeForIntent } from './dictionarySearchIntent';
import { normalizeRussianQuery } from '../russianQuery';

/** The last answer of the server, kept to answer longer queries. */
export type CachedDictionarySearchResponse = {
  mode: 'word' | 'phrase';
  response: DictionarySearchResponse;
};

/** The answer to a query that only continues an earlier one whose answer was complete. */
export function getLocalPrefixSearchResult(
  cached: CachedDictionarySearchResponse | undefined,
  query: string,
  mode: DictionarySearchMode | undefined,
): DictionarySearchResponse | undefined {
  if (!cached || cached.mode !== mode || !cached.response.coverage.exhaustive) return undefined;
  const { response } = cached;
  const wanted = normalizeRussianQuery(query);
  const earlier = normalizeRussianQuery(response.query);
  // The server reads signs in its own way: for «до свидания!» it finds «до свидания».
  const isContinued =
    wanted.length > earlier.length && wanted.startsWith(earlier) && /^[а-я\s-]+$/.test(wanted);
  const isSameKind = dictionarySearchModeForIntent(classifyDictionarySearchIntent(wanted)) === mode;
  if (!isContinued || !isSameKind) return undefined;

  const matches = mode === 'word' ? narrowWordMatches(response, wanted) : [];
  const phraseMatches = mode === 'phrase' ? narrowPhraseMatches(response, wanted) : [];
  return {
    ...response,
    query: query.trim(),
    totals: { matches: matches.length, phraseMatches: phraseMatches.length },
    coverage: { exhaustive: true },
    matches,
    phraseMatches,
  };
}

function narrowWordMatches({ matches }: DictionarySearchResponse, wanted: string) {
  const fits = (text: string) => normalizeRussianQuery(text).startsWith(wanted);
  return matches
    .map((match) => ({ ...match, matchedForms: match.matchedForms.filter(({ surface }) => fits(surface)) }))
    .filter(({ entry, matchedForms }) => fits(entry.lemma) || matchedForms.length > 0);
}

function narrowPhraseMatches({ phraseMatches }: DictionarySearchResponse, wanted: string) {
  const rank = ({ normalizedText, matchedBy }: DictionaryPhraseMatch) => {
    if (normalizeRussianQuery(normalizedText) === wanted) return 0;
    if (matchedBy === 'text') return 1;
    return matchedBy === 'contains' ? 2 : 3;
  };
  // As a Russian dictionary sorts them.
  const foldWords = (text: string) => normalizeRussianQuery(removeRussianAccents(text));
  return phraseMatches
    .filter(({ normalizedText }) => normalizeRussianQuery(normalizedText).includes(wanted))
    .sort(
      (a, b) =>
        rank(a) - rank(b) ||
        (b.similarity ?? 0) - (a.similarity ?? 0) ||
        a.normalizedText.length - b.normalizedText.length ||
        compareTexts(foldWords(a.text), foldWords(b.text)) ||
        compareTexts(a.phraseStableKey, b.phraseStableKey),
    );
}
