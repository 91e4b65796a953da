import { removeRussianAccents } from '@/contracts';
import type { DictionarySearchMode } from '../dictionaryApi';

/** What the learner is looking for, as far as the text tells. `query` is the text to look up. */
export type DictionarySearchIntent =
  | { kind: 'empty'; query: '' }
  | { kind: 'chinese'; mode: 'chinese'; query: string }
  | { kind: 'russianWord'; mode: 'word'; query: string }
  | { kind: 'russianPhrase'; mode: 'phrase'; query: string }
  | { kind: 'unsupported'; query: string };

const CHINESE = /^[\p{Script=Han}\p{N}\p{P}\p{Z}\s]+$/u;
const RUSSIAN = /^[а-яё\p{N}\p{P}\p{Z}\p{S}\s]+$/iu;
/** «в конце» is one, «по-русски», «кот, собака» and «2 кота» are not. */
const WORD_AND_MORE = /^[а-яё]+(?:[-'][а-яё]+)*\s+\S/i;
/** Not «-то» and «кое-», which have their own entries. */
const WORD_AMONG_SIGNS = /^(?!-[а-яё])[\p{P}\s]*([а-яё]+(?:[-'][а-яё]+)*)[\p{P}\s]*(?<![а-яё]-)$/iu;

export function classifyDictionarySearchIntent(text: string): DictionarySearchIntent {
  // Copied texts bring stress marks, as our own pages show them, and soft hyphens that nobody sees.
  const typed = removeRussianAccents(text).replace(/\p{Cf}/gu, '');
  const query = typed.trim();
  if (!query) return { kind: 'empty', query: '' };
  if (CHINESE.test(query) && /\p{Script=Han}/u.test(query)) {
    // Speech input ends with a full stop, which no headword has.
    return { kind: 'chinese', mode: 'chinese', query: query.replace(/^[\p{P}\s]+|[\p{P}\s]+$/gu, '') };
  }
  if (!RUSSIAN.test(query) || !/[а-яё]/i.test(query)) return { kind: 'unsupported', query };
  if (WORD_AND_MORE.test(typed.trimStart())) return { kind: 'russianPhrase', mode: 'phrase', query };
  // «Спасибо!», «Привет.»: the word alone stands in the dictionary, and in the index on the device.
  return { kind: 'russianWord', mode: 'word', query: WORD_AMONG_SIGNS.exec(query)?.[1] ?? query };
}

export function dictionarySearchModeForIntent(
  intent: DictionarySearchIntent,
): DictionarySearchMode | undefined {
  return 'mode' in intent ? intent.mode : undefined;
}
