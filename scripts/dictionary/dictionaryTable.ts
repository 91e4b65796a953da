import fs from 'node:fs';
import path from 'node:path';
import { wordStableKeyV2 } from '../../src/contracts';

/** The table that the application and the stand-in server use. Its name begins the data version. */
export const DICTIONARY_TABLE_FOLDER = path.join(__dirname, '../../assets/dictionary/starter');

/** A line of the dictionary table; `assets/dictionary/starter/README.md` explains its parts. */
export type DictionaryTableWord = {
  /** The word with its stress mark. */
  stress: string;
  partOfSpeech: string;
  /** Lower is more useful. */
  rank: number;
  meaning: string;
  /** Chinese headwords besides those that the meaning itself gives. */
  moreHeadwords: string[];
  perfectivePartners: string[];
  /** File and line, for messages. */
  place: string;
};

export function readDictionaryTable(folder = DICTIONARY_TABLE_FOLDER): DictionaryTableWord[] {
  const files = fs.readdirSync(folder).filter((name) => name.endsWith('.txt'));
  return files
    .sort()
    .flatMap((name) => parseDictionaryTable(fs.readFileSync(path.join(folder, name), 'utf8'), name));
}

export function parseDictionaryTable(text: string, fileName: string): DictionaryTableWord[] {
  return text.split(/\r?\n/).flatMap((line, index) => {
    if (!line.trim() || line.startsWith('#')) return [];
    const parts = line
      .normalize('NFC')
      .split('|')
      .map((part) => part.trim());
    const [stress = '', partOfSpeech = '', rank = '', meaning = '', headwords = '', partners = ''] = parts;
    return {
      stress,
      partOfSpeech,
      rank: Number(rank || NaN),
      meaning,
      moreHeadwords: splitWords(headwords),
      perfectivePartners: splitWords(partners),
      place: `${fileName}:${index + 1}`,
    };
  });
}

/** Stress and part of speech are what tells the lines of one spelling apart. */
export function buildWordStableKey({
  stress,
  partOfSpeech,
}: Pick<DictionaryTableWord, 'stress' | 'partOfSpeech'>): string {
  return wordStableKeyV2({ lemma: stress, partOfSpeech });
}

/** The Chinese words under which a learner finds the word. */
export function listChineseHeadwords({
  partOfSpeech,
  meaning,
  moreHeadwords,
}: DictionaryTableWord): string[] {
  const dropped = DROPPED_FROM_HEADWORDS[partOfSpeech] ?? NOTE;
  const meanings = meaning.split('；').map((one) => one.replace(dropped, ''));
  return [...new Set([...meanings.filter(isChineseHeadword), ...moreHeadwords])];
}

const NOTE = /（[^）]*）/g;
/** Who looks for 红色的 types 红色. */
const DROPPED_FROM_HEADWORDS: Record<string, RegExp> = {
  adjective: /（[^）]*）|(?<=.)的$/g,
  adverb: /（[^）]*）|(?<=.)地$/g,
};

/** The application looks up Chinese text of one to eight characters and no other. */
export function isChineseHeadword(text: string): boolean {
  return /^\p{Script=Han}{1,8}$/u.test(text);
}

function splitWords(text: string): string[] {
  return text.split(/\s+/).filter(Boolean);
}
