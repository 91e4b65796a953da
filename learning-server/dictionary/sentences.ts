import { listOwnExamples, readUsualExamples } from './articles';
import { readContentBlocks, parseSenses, type ExamplePair } from './content';
import { findOwners, listWrittenForms } from './morphology';
import type { DictionaryWord, DictionaryWords } from './words';

type Sentence = ExamplePair & { words: Set<string> };

let sentences: Sentence[] | undefined;

/** Every example of the dictionary, whatever word or phrase it was written for. */
export function readSentences(): Sentence[] {
  if (sentences) return sentences;
  const senses = ['words', 'phrases'].flatMap(readContentBlocks).flatMap(({ lines }) => parseSenses(lines));
  const examples = [...senses.flatMap((sense) => sense.examples), ...readUsualExamples().values()];
  return (sentences = examples.map((example) => ({
    ...example,
    words: new Set(listWords(example.russian)),
  })));
}

/** The words of a text in small letters, with their stress marks. */
export function listWords(text: string): string[] {
  return text.toLowerCase().match(/[а-яё\u0301-]+/g) ?? [];
}

/**
 * Those that were written for the word, then others in which it, and surely no other word, stands in any form. With
 * `chinese`, only those whose translation has that text.
 */
export async function findSentences(
  words: DictionaryWords,
  word: DictionaryWord,
  { limit, chinese = '' }: { limit: number; chinese?: string },
): Promise<ExamplePair[]> {
  const forms = await listWrittenForms(word);
  const found = listOwnExamples(word).filter((example) => example.chinese.includes(chinese));
  for (const sentence of readSentences()) {
    if (found.length >= limit) break;
    if (!sentence.chinese.includes(chinese) || found.some(({ russian }) => russian === sentence.russian))
      continue;
    for (const form of sentence.words) {
      if (!forms.has(form) || (await findOwners(words, form)).some((owner) => owner !== word)) continue;
      found.push({ russian: sentence.russian, chinese: sentence.chinese });
      break;
    }
  }
  return found.slice(0, limit);
}
