import { normalizeRussianLookupText, phraseStableKeyV2, stripRussianStressMarks } from '../../src/contracts';
import { readWordKey } from './articles';
import { parseSenses, readContentBlocks, type Sense } from './content';
import type { DictionaryWords } from './words';

export type DictionaryPhrase = {
  key: string;
  text: string;
  /** The text with its stress marks, for speech. */
  stress: string;
  /** Its words in lower case, without ё, marks and commas. */
  spelling: string;
  senses: Sense[];
  /** Keys of words that stand in it in a form which others have too: «вина́» is wine in «буты́лка вина́». */
  wordKeys: string[];
  /** And of those that are not meant, though one of their forms stands in it: «то и де́ло» is about no business. */
  strangerKeys: string[];
};

let writtenPhrases: DictionaryPhrase[] | undefined;

function readWrittenPhrases(): DictionaryPhrase[] {
  return (writtenPhrases ??= readContentBlocks('phrases').map(({ head, lines }) => {
    const listKeys = (mark: string) =>
      lines.filter((line) => line.startsWith(`${mark} `)).map((line) => readWordKey(line.slice(2)));
    return {
      ...buildPhrase(head, parseSenses(lines), phraseStableKeyV2),
      wordKeys: listKeys('@'),
      strangerKeys: listKeys('≠'),
    };
  }));
}

export function buildPhrase(
  stress: string,
  senses: Sense[],
  buildKey: (text: string) => string,
): DictionaryPhrase {
  const text = stripRussianStressMarks(stress);
  return {
    key: buildKey(text),
    text,
    stress,
    spelling: normalizePhrase(text),
    senses,
    wordKeys: [],
    strangerKeys: [],
  };
}

export function normalizePhrase(text: string): string {
  return normalizeRussianLookupText(text.replace(/[^\p{L}\p{M}-]+/gu, ' '));
}

/** All meanings on one line, for lists. */
export function previewPhrase(phrase: DictionaryPhrase): string {
  return phrase.senses.map((sense) => sense.meaning).join('；');
}

type DictionaryPhrases = ReturnType<typeof createDictionaryPhrases>;

/** The phrases that one server knows: the written ones, and those made since it started. */
export function createDictionaryPhrases() {
  const generated: DictionaryPhrase[] = [];
  const list = () => [...readWrittenPhrases(), ...generated];
  return {
    list,
    findByKey: (key: string) => list().find((phrase) => phrase.key === key),
    findByText: (text: string) => list().find((phrase) => phrase.spelling === normalizePhrase(text)),
    add: (phrase: DictionaryPhrase) => void generated.push(phrase),
  };
}

/** All that can be looked up. */
export type Lexicon = { words: DictionaryWords; phrases: DictionaryPhrases };
