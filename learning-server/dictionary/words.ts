import {
  aiWordStableKeyV1,
  normalizedLemmaForSearch,
  normalizeRussianLookupText,
  stripRussianStressMarks,
} from '../../src/contracts';
import {
  buildWordStableKey,
  listChineseHeadwords,
  readDictionaryTable,
} from '../../scripts/dictionary/dictionaryTable';
import { splitHead } from '../contentText';
import type { Sense } from './content';

export type DictionaryWord = {
  key: string;
  lemma: string;
  /** The lemma with its stress mark. */
  stress: string;
  /** Under which the lemma is found: in lower case, without ё and marks. */
  spelling: string;
  partOfSpeech: string;
  /** Lower is more useful. */
  rank: number;
  /** In Chinese, divided by ；. */
  meaning: string;
  headwords: string[];
  perfectivePartners: string[];
  /** Of a verb that has a partner. */
  aspect?: 'perf' | 'impf';
  /** Written by the AI service, because a wordbook had the word and the dictionary had not. */
  generatedSenses?: Sense[];
};

let tableWords: DictionaryWord[] | undefined;

/** The words of the offline dictionary, under the same keys. Read when the first one is asked for. */
function readTableWords(): DictionaryWord[] {
  if (tableWords) return tableWords;
  const lines = readDictionaryTable();
  const perfective = new Set(lines.flatMap((line) => line.perfectivePartners));
  return (tableWords = lines.map((line) => {
    const lemma = stripRussianStressMarks(line.stress);
    return {
      key: buildWordStableKey(line),
      lemma,
      stress: line.stress,
      spelling: normalizedLemmaForSearch(lemma),
      partOfSpeech: line.partOfSpeech,
      rank: line.rank,
      meaning: line.meaning,
      headwords: listChineseHeadwords(line),
      perfectivePartners: line.perfectivePartners,
      aspect: line.perfectivePartners.length ? 'impf' : perfective.has(line.stress) ? 'perf' : undefined,
    };
  }));
}

/** A word that is no part of the table. */
export function buildGeneratedWord(head: string, senses: Sense[]): DictionaryWord {
  const [stress = '', partOfSpeech = ''] = splitHead(head);
  const lemma = stripRussianStressMarks(stress);
  return {
    key: aiWordStableKeyV1(lemma),
    lemma,
    stress,
    spelling: normalizedLemmaForSearch(lemma),
    partOfSpeech,
    rank: Infinity,
    meaning: senses.map((sense) => sense.meaning).join('；'),
    headwords: [],
    perfectivePartners: [],
    generatedSenses: senses,
  };
}

export type DictionaryWords = ReturnType<typeof createDictionaryWords>;

/** The words that one server knows: those of the table, and those that were made since it started. */
export function createDictionaryWords() {
  const generated: DictionaryWord[] = [];
  let index: { byKey: Map<string, DictionaryWord>; bySpelling: Map<string, DictionaryWord[]> } | undefined;

  const list = () => [...readTableWords(), ...generated];

  function getIndex() {
    if (index) return index;
    const byKey = new Map<string, DictionaryWord>();
    const bySpelling = new Map<string, DictionaryWord[]>();
    for (const word of list()) {
      byKey.set(word.key, word);
      const others = bySpelling.get(word.spelling);
      if (others) others.push(word);
      else bySpelling.set(word.spelling, [word]);
    }
    return (index = { byKey, bySpelling });
  }

  return {
    list,
    findByKey: (key: string) => getIndex().byKey.get(key),
    /** All words that are written so. With a stress mark, only those that are stressed so, if there are any. */
    findByLemma(text: string): DictionaryWord[] {
      const alike = getIndex().bySpelling.get(normalizeRussianLookupText(text)) ?? [];
      // Who writes ё means it: «берёт» is no beret.
      const words = /ё/i.test(text)
        ? alike.filter((word) => word.lemma.toLowerCase() === stripRussianStressMarks(text).toLowerCase())
        : alike;
      const stressedSo = words.filter((word) => word.stress.toLowerCase() === text.toLowerCase());
      return (stressedSo.length ? stressedSo : words).toSorted((a, b) => a.rank - b.rank);
    },
    add(word: DictionaryWord) {
      generated.push(word);
      index = undefined;
    },
  };
}
