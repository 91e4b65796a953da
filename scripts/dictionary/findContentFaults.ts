import { DICTIONARY_AI_EXPLANATION_SECTION_TITLES, stripRussianStressMarks } from '../../src/contracts';
import { listOwnExamples, readWordKey } from '../../learning-server/dictionary/articles';
import { parseSenses, readContentBlocks, readContentLines } from '../../learning-server/dictionary/content';
import { listWrittenForms } from '../../learning-server/dictionary/morphology';
import { createDictionaryPhrases } from '../../learning-server/dictionary/phrases';
import { listWords } from '../../learning-server/dictionary/sentences';
import { listReadings } from '../../learning-server/dictionary/usualReadings';
import { createDictionaryWords } from '../../learning-server/dictionary/words';
import { WITH_STRESSED_PREPOSITION } from '../../learning-server/speech/stressedPrepositions';

/** Little words that nobody stresses. */
const UNSTRESSED = ['обо', 'изо', 'кем-чем', 'хлеб-соль'];

/** «За́ город» */
const PREPOSITION_AND_NOUN = new RegExp(`${WITH_STRESSED_PREPOSITION}[а-яё]+`, 'gi');

/** What the stand-in server tells of words, checked against the table: a word that has changed there loses its text. */
export function findContentFaults(tableKeys: Set<string>, stresses: Set<string>): string[] {
  const faults: string[] = [];
  for (const folder of ['words', 'explanations']) {
    for (const { head } of readContentBlocks(folder)) {
      if (!tableKeys.has(readWordKey(head))) faults.push(`${folder}: ${head}: no such word in the table`);
    }
  }
  for (const line of readContentLines('examples.txt')) {
    if (!tableKeys.has(readWordKey(line))) faults.push(`examples: ${line}: no such word in the table`);
    const unmarked = listUnmarkedWords(line);
    if (unmarked.length) faults.push(`examples: ${line}: no stress on ${unmarked.join(' ')}`);
  }
  for (const line of readContentLines('relations.txt')) {
    const missing = line
      .split(' ')
      .slice(1)
      .filter((stress) => !stresses.has(stress));
    if (missing.length) faults.push(`relations: no such word in the table: ${missing.join(' ')}`);
  }
  for (const [form, stress] of listReadings()) {
    if (stress && !stresses.has(stress))
      faults.push(`readings: ${form}: no such word in the table: ${stress}`);
  }
  for (const { head, lines } of readContentBlocks('explanations')) {
    const titles: readonly string[] = DICTIONARY_AI_EXPLANATION_SECTION_TITLES;
    const odd = lines.filter((line) => !line.startsWith('- ') && !titles.includes(line));
    if (odd.length) faults.push(`explanations: ${head}: no such section: ${odd.join(' ')}`);
  }
  for (const folder of ['words', 'phrases', 'generated']) {
    for (const { head, lines } of readContentBlocks(folder)) {
      const examples = parseSenses(lines).flatMap((sense) => sense.examples);
      if (!examples.length || examples.some(({ russian, chinese }) => !russian || !chinese)) {
        faults.push(`${folder}: ${head}: an example or its translation is missing`);
      }
      const unmarked = [head, ...examples.map(({ russian }) => russian)].flatMap(listUnmarkedWords);
      if (unmarked.length) faults.push(`${folder}: ${head}: no stress on ${unmarked.join(' ')}`);
    }
  }
  return faults;
}

/** Sentences that lack the word they stand under, as they do when they have its partner in aspect. */
export async function findStrayExamples(): Promise<string[]> {
  const faults: string[] = [];
  const words = createDictionaryWords();
  for (const word of words.list()) {
    const examples = listOwnExamples(word);
    if (!examples.length) continue;
    // «Семь часо́в утра́», though «у́тра».
    const forms = new Set([...(await listWrittenForms(word))].map(stripRussianStressMarks));
    const strays = examples.filter(
      ({ russian }) => !listWords(stripRussianStressMarks(russian)).some((text) => forms.has(text)),
    );
    faults.push(
      ...strays.map(({ russian }) => `${word.stress} | ${word.partOfSpeech}: is not in «${russian}»`),
    );
  }
  for (const { stress, wordKeys, strangerKeys } of createDictionaryPhrases().list()) {
    for (const key of [...wordKeys, ...strangerKeys]) {
      const word = words.findByKey(key);
      const forms = word && (await listWrittenForms(word));
      if (!listWords(stress).some((text) => forms?.has(text))) {
        faults.push(`phrases: ${stress}: has no ${word?.stress ?? 'such word as one that it names'}`);
      }
    }
  }
  return faults;
}

function listUnmarkedWords(text: string): string[] {
  const words = text.replace(PREPOSITION_AND_NOUN, '').match(/[а-яё\u0301-]+/gi) ?? [];
  return words.filter((word) => {
    const vowels = word.match(/[аеиоуыэюя]/gi)?.length ?? 0;
    const needsMark = vowels > 1 && !/ё/i.test(word) && stripRussianStressMarks(word) === word;
    return needsMark && !UNSTRESSED.includes(word.toLowerCase());
  });
}
