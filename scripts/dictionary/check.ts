/** Names every line of the starter dictionary that has a fault, and a database that is older than it. */
import fs from 'node:fs';
import path from 'node:path';
import Az from 'az';
import { stripRussianStressMarks } from '../../src/contracts';
import { formatChineseDefinition } from '../../src/dictionary/entryTexts/formatChineseDefinition';
import {
  buildDictionaryDatabase,
  DICTIONARY_DATABASE_FILE,
  DICTIONARY_VERSION_FILE,
} from './dictionaryDatabase';
import {
  buildWordStableKey,
  isChineseHeadword,
  readDictionaryTable,
  type DictionaryTableWord,
} from './dictionaryTable';
import { createDictionaryWords } from '../../learning-server/dictionary/words';
import { findContentFaults, findStrayExamples } from './findContentFaults';
import { findInflectionFaults } from './findInflectionFaults';
import { findUnknownWords } from './findUnknownWords';
import { createStressGuesser } from './guessStress';

/** The tags under which the morphological dictionary knows each part of speech. */
const MORPH_TAGS: Record<string, string[]> = {
  verb: ['INFN'],
  adjective: ['ADJF'],
  adverb: ['ADVB', 'COMP'],
  pronoun: ['NPRO', 'ADJF', 'ADVB'],
  numeral: ['NUMR', 'ADJF', 'NOUN'],
  preposition: ['PREP'],
  conjunction: ['CONJ'],
  particle: ['PRCL'],
  PRED: ['PRED', 'ADVB'],
  INTJ: ['INTJ'],
};

/** Words that the machine doesn't know: `сте́йк` alone on a line, looked up by a person. */
const lookedUp = new Set(
  fs
    .readFileSync(path.join(__dirname, 'lookedUpWords.txt'), 'utf8')
    .normalize('NFC')
    .split(/\r?\n/)
    .filter((line) => line && !line.startsWith('#')),
);

async function main() {
  await new Promise<void>((resolve, reject) => Az.Morph.init((error) => (error ? reject(error) : resolve())));
  const guessStress = await createStressGuesser();
  const words = readDictionaryTable();
  const lines = new Map<string, DictionaryTableWord>();
  const faults: string[] = [];

  for (const word of words) {
    const report = (fault: string) => faults.push(`${word.place}: ${word.stress}: ${fault}`);
    const key = buildWordStableKey(word);
    const earlier = lines.get(key);
    if (earlier) report(`stands at ${earlier.place} already`);
    else lines.set(key, word);

    if (!(word.rank > 0)) report('how useful it is must be a number from 1 on');
    for (const fault of [...findMeaningFaults(word), ...findSpellingFaults(word)]) report(fault);
    if (lookedUp.has(word.stress)) continue;
    if (!isKnownAs(word)) report(`no ${word.partOfSpeech} that the morphological dictionary knows`);
  }
  for (const { place, stress, perfectivePartners } of words) {
    const missing = perfectivePartners.filter(
      (partner) => !lines.has(buildWordStableKey({ stress: partner, partOfSpeech: 'verb' })),
    );
    if (missing.length) faults.push(`${place}: ${stress}: no line for the partner ${missing.join(', ')}`);
  }
  faults.push(...findContentFaults(new Set(lines.keys()), new Set(words.map((word) => word.stress))));
  faults.push(...(await findStrayExamples()));
  faults.push(...(await findInflectionFaults(createDictionaryWords().list(), guessStress)));
  faults.push(...(await findUnknownWords(createDictionaryWords())));

  if (faults.length) {
    console.error(
      `${faults.join('\n')}\n${faults.length} faults. Where the table is right and the machine wrong, look`,
    );
    console.error(
      'the word up and add it to lookedUpWords.txt, inflection.txt or stresses.txt: their heads explain them.',
    );
    process.exitCode = 1;
  } else if (!(await isDatabaseUpToDate(words))) {
    console.error('The table has changed: write its database with `npx tsx scripts/dictionary/build.ts`.');
    process.exitCode = 1;
  } else {
    console.log(`The starter dictionary has ${words.length} words and no fault that a machine finds.`);
  }
}

async function isDatabaseUpToDate(words: DictionaryTableWord[]): Promise<boolean> {
  const { file, dataVersion } = await buildDictionaryDatabase(words);
  const isVersionKept =
    JSON.parse(fs.readFileSync(DICTIONARY_VERSION_FILE, 'utf8')).dataVersion === dataVersion;
  return isVersionKept && fs.readFileSync(DICTIONARY_DATABASE_FILE).equals(file);
}

function findMeaningFaults({ meaning, moreHeadwords }: DictionaryTableWord): string[] {
  const faults: string[] = [];
  const meanings = meaning.split('；');
  if (meanings.some((one) => !/\p{Script=Han}/u.test(one))) faults.push('a meaning is missing');
  if (meanings.length > 3) faults.push('more than three meanings');
  if (new Set(meanings).size < meanings.length) faults.push('a meaning stands twice');
  if (/[,;:()\s]/.test(meaning)) faults.push('the meaning has Latin punctuation or a space');
  const shown = formatChineseDefinition(meaning);
  if (shown !== meaning) faults.push(`the application would show only «${shown}»`);
  const refused = moreHeadwords.filter((headword) => !isChineseHeadword(headword));
  if (refused.length) faults.push(`not Chinese of up to 8 characters: ${refused.join(' ')}`);
  return faults;
}

function findSpellingFaults({ stress }: DictionaryTableWord): string[] {
  if (!/^[а-яё\u0301]+([- ][а-яё\u0301]+)*$/i.test(stress)) return ['has signs that are no Russian letters'];
  const wanted = countWantedStressMarks(stress);
  const marks = stress.split('\u0301').length - 1;
  const marksOnVowels = stress.match(/[аеиоуыэюя]\u0301/gi)?.length ?? 0;
  return marks === wanted && marksOnVowels === wanted ? [] : [`needs ${wanted || 'no'} stress mark`];
}

function countWantedStressMarks(word: string): number {
  const vowels = word.match(/[аеёиоуыэюя]/gi)?.length ?? 0;
  // ё is the stressed vowel, except in words like трёхэта́жный.
  return vowels < 2 || (/ё/i.test(word) && !/^(тр|четыр)ёх/.test(word)) ? 0 : 1;
}

/** Whether the word is a dictionary form of that part of speech, or a noun's plural as in «деньги». */
function isKnownAs({ stress, partOfSpeech }: DictionaryTableWord): boolean {
  const written = stripRussianStressMarks(stress);
  const word = written.toLowerCase();
  // Some entries lack their ё («шофер»); the table never may.
  const spellings = [word, word.replaceAll('ё', 'е')];
  // It knows names only with their capital.
  return Az.Morph(written).some((reading) => {
    const entry = reading.inflect(0);
    const isNounLike = partOfSpeech === 'noun' && (entry.tag.POST === 'NOUN' || Boolean(entry.tag.Subx));
    const isPlural = reading.tag.CAse === 'nomn' && reading.tag.NMbr === 'plur';
    return (
      reading.parser === 'Dictionary' &&
      (spellings.includes(String(entry)) || (isNounLike && isPlural)) &&
      (isNounLike || MORPH_TAGS[partOfSpeech]?.includes(entry.tag.POST ?? ''))
    );
  });
}

void main();
