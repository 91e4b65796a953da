import { DICTIONARY_AI_EXPLANATION_SECTION_TITLES, stripRussianStressMarks } from '../../src/contracts';
import { readWordKey } from '../../learning-server/dictionary/articles';
import { parseSenses, readContentBlocks, readContentLines } from '../../learning-server/dictionary/content';

/** Little words that nobody stresses. */
const UNSTRESSED = ['обо', 'изо', 'кем-чем', 'хлеб-соль'];

/** What the stand-in server tells of words, checked against the table: a word that has changed there loses its text. */
export function findContentFaults(tableKeys: Set<string>, stresses: Set<string>): string[] {
  const faults: string[] = [];
  for (const folder of ['words', 'explanations']) {
    for (const { head } of readContentBlocks(folder)) {
      if (!tableKeys.has(readWordKey(head))) faults.push(`${folder}: ${head}: no such word in the table`);
    }
  }
  for (const line of readContentLines('relations.txt')) {
    const missing = line
      .split(' ')
      .slice(1)
      .filter((stress) => !stresses.has(stress));
    if (missing.length) faults.push(`relations: no such word in the table: ${missing.join(' ')}`);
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

function listUnmarkedWords(text: string): string[] {
  const words = text.match(/[а-яё\u0301-]+/gi) ?? [];
  return words.filter((word) => {
    const vowels = word.match(/[аеиоуыэюя]/gi)?.length ?? 0;
    const needsMark = vowels > 1 && !/ё/i.test(word) && stripRussianStressMarks(word) === word;
    return needsMark && !UNSTRESSED.includes(word.toLowerCase());
  });
}
