/*
 * Builds the audio items of a word's page from stable keys. The builders for words and phrases
 * differ in key prefix, source type and priority, and the list puts the word before its phrases.
 */
import type { PageAudioItem } from '@/audio/pageAudioItems';
import type { GrammarStructuredDetail } from '../dictionaryRecords';

export function buildWordAudioItem(stableKey: string): PageAudioItem {
  // The prefix keeps a word and a phrase with the same stable key apart: "dictionary:word:7" is
  // not "dictionary:phrase:7".
  const key = `dictionary:word:${stableKey}`;
  const descriptor = { sourceType: 'dictionary_word', stableKey } as const;
  return { requestKey: key, cacheKey: key, descriptor, priority: 'current' };
}

export function buildPhraseAudioItem(stableKey: string): PageAudioItem {
  const key = `dictionary:phrase:${stableKey}`;
  const descriptor = { sourceType: 'dictionary_phrase', stableKey } as const;
  return { requestKey: key, cacheKey: key, descriptor, priority: 'page' };
}

/** Everything that a word's page can say: the word first, then its phrases. */
export function listWordAudioItems({
  wordStableKey,
  relatedPhrases = [],
}: Pick<GrammarStructuredDetail, 'wordStableKey' | 'relatedPhrases'>): PageAudioItem[] {
  // A phrase without a key is left out, since there would be nothing to identify its audio by.
  const phrases = relatedPhrases.flatMap(({ phraseStableKey: key }) =>
    key ? [buildPhraseAudioItem(key)] : [],
  );
  // Without a key for the word the phrases still make a list, which may be empty.
  return wordStableKey ? [buildWordAudioItem(wordStableKey), ...phrases] : phrases;
}
