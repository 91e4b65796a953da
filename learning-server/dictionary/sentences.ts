import { stripRussianStressMarks } from '../../src/contracts';
import { readContentBlocks, parseSenses, type ExamplePair } from './content';
import { findWordsByForm, type Lexeme } from './morphology';
import type { DictionaryWord, DictionaryWords } from './words';

type Sentence = ExamplePair & { words: Set<string> };

let sentences: Sentence[] | undefined;

/** Every example of the dictionary, whatever word or phrase it was written for. */
function readSentences(): Sentence[] {
  return (sentences ??= ['words', 'phrases'].flatMap((folder) =>
    readContentBlocks(folder)
      .flatMap(({ lines }) => parseSenses(lines))
      .flatMap(({ examples }) => examples)
      .map((example) => ({
        ...example,
        words: new Set(example.russian.toLowerCase().match(/[а-яё\u0301-]+/g)),
      })),
  ));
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
    if (form && (await isLikeliest(words, word, form))) {
      found.push({ russian: sentence.russian, chinese: sentence.chinese });
    }
  }
  return found;
}

/** «ста́ли» stands for «стать», hardly ever for «сталь»; «печь» may be the stove or the verb. */
async function isLikeliest(words: DictionaryWords, word: DictionaryWord, form: string): Promise<boolean> {
  const lemmas = words.findByLemma(form).filter((other) => other.stress.toLowerCase() === form);
  if (lemmas.length) return lemmas.length === 1 && lemmas[0] === word;
  const [likeliest] = await findWordsByForm(words, stripRussianStressMarks(form));
  return likeliest?.spelling === word.spelling && likeliest.partOfSpeech === word.partOfSpeech;
}
