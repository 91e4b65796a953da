import { buildWordStableKey } from '../../scripts/dictionary/dictionaryTable';
import { splitHead } from '../contentText';
import { parseSenses, readContentBlocks, readContentLines, type ExamplePair, type Sense } from './content';
import type { DictionaryWord } from './words';

let sensesByKey: Map<string, Sense[]> | undefined;

/** The meanings of a word: as written at length for the commonest words, else as the table has them. */
export function findSenses(word: DictionaryWord): Sense[] {
  if (word.generatedSenses) return word.generatedSenses;
  sensesByKey ??= new Map(
    readContentBlocks('words').map(({ head, lines }) => [readWordKey(head), parseSenses(lines)]),
  );
  return (
    sensesByKey.get(word.key) ?? splitMeaning(word.meaning).map((meaning) => ({ meaning, examples: [] }))
  );
}

let usualExamples: Map<string, ExamplePair> | undefined;

/** Sentences that were written for one word each, by its key. */
export function readUsualExamples(): Map<string, ExamplePair> {
  return (usualExamples ??= new Map(
    readContentLines('examples.txt').map((line) => {
      const [, , russian = '', chinese = ''] = splitHead(line);
      return [readWordKey(line), { russian, chinese }];
    }),
  ));
}

/** All that were written for the word, whatever its meaning there. */
export function listOwnExamples(word: DictionaryWord): ExamplePair[] {
  const examples = findSenses(word).flatMap((sense) => sense.examples);
  const usual = readUsualExamples().get(word.key);
  return usual ? [...examples, usual] : examples;
}

/** «кни́га | noun» */
export function readWordKey(head: string): string {
  const [stress = '', partOfSpeech = ''] = splitHead(head);
  return buildWordStableKey({ stress, partOfSpeech });
}

/** Meanings that want a case of their own, as of «в», stand apart; others explain each other. */
function splitMeaning(meaning: string): string[] {
  return meaning.split(/；(?=（\+)/);
}
