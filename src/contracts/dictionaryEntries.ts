import { removeRussianAccents } from './russianAccents';

/** The sections of a word's AI explanation, in order. The word detail picks them by these titles. */
export const DICTIONARY_AI_EXPLANATION_SECTION_TITLES = [
  '汉语',
  '词义解析',
  '常用接格或固定搭配',
  '例句',
  '近义词及其辨析',
  '反义词',
  '拓展或关联词汇',
] as const;

export const DICTIONARY_WORD_PROFILE_VERSION = 1;
export const DICTIONARY_PHRASE_PROFILE_VERSION = 1;

/** One Russian word, perhaps a compound: only such a query may have an entry made for it. */
export function isGeneratableRussianWordQuery(text: string): boolean {
  return /^[а-яё]+(?:[-'][а-яё]+)*$/i.test(removeRussianAccents(text.trim()));
}
