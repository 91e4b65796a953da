import { readContentBlocks, parseSenses, type ExamplePair } from './content';
import { findOwner, type Lexeme } from './morphology';
import type { DictionaryWord, DictionaryWords } from './words';

type Sentence = ExamplePair & { words: Set<string> };

let sentences: Sentence[] | undefined;

/** Every example of the dictionary, whatever word or phrase it was written for. */
export function readSentences(): Sentence[] {
  return (sentences ??= ['words', 'phrases'].flatMap((folder) =>
    readContentBlocks(folder)
      .flatMap(({ lines }) => parseSenses(lines))
      .flatMap(({ examples }) => examples)
      .map((example) => ({
        ...example,
        words: new Set(listWords(example.russian)),
      })),
  ));
}

/** The words of a text in small letters, with their stress marks. */
export function listWords(text: string): string[] {
  return text.toLowerCase().match(/[а-яё\u0301-]+/g) ?? [];
}

/** Sentences in which the word stands in any form; with `chinese`, only those whose translation has that text. */
export async function findSentences(
  words: DictionaryWords,
  word: DictionaryWord,
  { limit, lexeme, chinese = '' }: { limit: number; lexeme?: Lexeme; chinese?: string },
): Promise<ExamplePair[]> {
  const forms = [word.stress.toLowerCase(), ...(lexeme?.forms ?? []).map((form) => form.text)];
  const found: ExamplePair[] = [];
  for (const sentence of readSentences()) {
    if (found.length === limit) break;
    const form = sentence.chinese.includes(chinese) && forms.find((one) => sentence.words.has(one));
    if (form && (await findOwner(words, form)) === word) {
      found.push({ russian: sentence.russian, chinese: sentence.chinese });
    }
  }
  return found;
}
