/** A longer text is no look-up. Counts UTF-16 units, as text fields do. */
export const DICTIONARY_SEARCH_MAX_LENGTH = 50;

export function limitDictionarySearchQuery(text: string): string {
  // The cut may fall within a character; half of one breaks the address that carries the query.
  return text.slice(0, DICTIONARY_SEARCH_MAX_LENGTH).replace(/[\uD800-\uDBFF]$/, '');
}

/** Nothing but Chinese characters. */
export function isPureChineseText(text: string): boolean {
  return /^\p{Script=Han}+$/u.test(text.normalize('NFKC').trim());
}

export function countChineseCharacters(text: string): number {
  return text.normalize('NFKC').match(/\p{Script=Han}/gu)?.length ?? 0;
}

/** Chinese that may have numbers and punctuation in it. */
function isChineseTranslationText(text: string): boolean {
  const clean = text.normalize('NFKC').trim();
  return /\p{Script=Han}/u.test(clean) && /^[\p{Script=Han}\p{N}\p{P}\p{Z}\s]+$/u.test(clean);
}

function containsChineseCharacter(text: string): boolean {
  return /[\u3400-\u4DBF\u4E00-\u9FFF\uF900-\uFAFF]/.test(text);
}

export type TranslationDirection =
  { sourceLanguage: 'zh'; targetLanguage: 'ru' } | { sourceLanguage: 'ru'; targetLanguage: 'zh' };

const FROM_CHINESE: TranslationDirection = { sourceLanguage: 'zh', targetLanguage: 'ru' };
const FROM_RUSSIAN: TranslationDirection = { sourceLanguage: 'ru', targetLanguage: 'zh' };

/** In which direction to offer a translation, when a search has ended and found nothing. */
export function getDictionaryTranslationHandoff({
  status,
  configured,
  wordResultCount,
  phraseResultCount,
  query,
}: {
  status: 'loading' | 'error' | 'idle' | 'resolved';
  configured: boolean | undefined;
  wordResultCount: number;
  phraseResultCount: number;
  query: string;
}): TranslationDirection | undefined {
  if (status !== 'resolved' || configured === false || wordResultCount + phraseResultCount > 0) return;
  const text = query.normalize('NFKC').trim();
  const hasRussian = /[а-яё]/i.test(text);
  if (/[a-z]/i.test(query)) return;
  if (containsChineseCharacter(text)) {
    return !hasRussian && isChineseTranslationText(text) ? FROM_CHINESE : undefined;
  }
  return hasRussian ? FROM_RUSSIAN : undefined;
}

/** What the translation screen starts with, from the parameters of its route. */
export function getTranslationRoutePrefill(
  params: Partial<Record<'sourceLanguage' | 'targetLanguage' | 'text', string | string[]>>,
): TranslationDirection & { text: string } {
  const read = (value: string | string[] = '') => (Array.isArray(value) ? (value[0] ?? '') : value);
  const isFromRussian = read(params.sourceLanguage) === 'ru' && read(params.targetLanguage) === 'zh';
  return {
    ...(isFromRussian ? FROM_RUSSIAN : FROM_CHINESE),
    text: limitDictionarySearchQuery(read(params.text)),
  };
}
