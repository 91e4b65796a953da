import { buildWordStableKey } from '../../scripts/dictionary/dictionaryTable';
import { splitHead } from '../contentText';
import { parseSenses, readContentBlocks, type Sense } from './content';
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

/** «кни́га | noun» */
export function readWordKey(head: string): string {
  const [stress = '', partOfSpeech = ''] = splitHead(head);
  return buildWordStableKey({ stress, partOfSpeech });
}

/** Meanings that want a case of their own, as of «в», stand apart; others explain each other. */
function splitMeaning(meaning: string): string[] {
  return meaning.split(/；(?=（\+)/);
}
