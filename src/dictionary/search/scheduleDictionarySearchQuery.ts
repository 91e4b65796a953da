export const DICTIONARY_SEARCH_DEBOUNCE_MS = 300;

/** Hands the query on once the learner has paused. Cancel it, with what it returns, at each further change. */
export function scheduleDictionarySearchQuery(query: string, setter: (query: string) => void): () => void {
  const timer = setTimeout(() => setter(query), DICTIONARY_SEARCH_DEBOUNCE_MS);
  return () => clearTimeout(timer);
}
