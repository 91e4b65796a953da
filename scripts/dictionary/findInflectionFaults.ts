import {
  findInflectionNotes,
  listNotedWords,
  type InflectionNotes,
} from '../../learning-server/dictionary/inflectionNotes';
import { describePlace, findLexemes, type InflectedForm } from '../../learning-server/dictionary/morphology';
import type { DictionaryWord } from '../../learning-server/dictionary/words';
import { readStresses } from '../../learning-server/speech/stresses';
import { stripRussianStressMarks } from '../../src/contracts';

type GuessStress = (word: string) => string | undefined;

/** What learners would see in the tables of forms that can't be right. */
export async function findInflectionFaults(
  words: DictionaryWord[],
  guessStress: GuessStress,
): Promise<string[]> {
  const faults: string[] = [];
  const isStressedSo = createStressCheck(guessStress);
  for (const word of words) {
    const report = (fault: string) => faults.push(`${word.stress} | ${word.partOfSpeech}: ${fault}`);
    const notes = findInflectionNotes(word);
    const [lexeme, ...others] = await findLexemes(word);
    if (others.length) report('several words are spelled so: inflection.txt must say which is meant');
    // Of prepositions the tables have «подо» and the like, which nobody stresses.
    if (!lexeme || word.partOfSpeech === 'preposition') continue;

    const texts = new Set(lexeme.forms.map(({ text }) => text));
    if (!texts.has(word.stress)) report('is none of its own forms');
    const missing = listNotedForms(notes).filter((form) => !texts.has(form));
    if (missing.length) report(`lacks forms that inflection.txt names: ${missing.join(' ')}`);
    for (const gap of findGaps(word, lexeme.forms, notes)) report(`has no ${gap}`);
    for (const rivals of findRivals(lexeme.forms, notes)) {
      report(`${rivals} stand in one place: inflection.txt must say which is usual`);
    }
    const odd = [...texts].filter((text) => !isStressedSo(text));
    if (odd.length)
      report(`the speech engine stresses otherwise, and stresses.txt doesn’t know: ${odd.join(' ')}`);
  }
  const known = new Set(words.flatMap(({ stress, partOfSpeech }) => [stress, `${stress} ${partOfSpeech}`]));
  const unknown = listNotedWords().filter((word) => !known.has(word));
  return [...faults, ...unknown.map((word) => `inflection.txt: no such word in the table: ${word}`)];
}

/** With a stress mark each. */
function listNotedForms({ forms, replaced }: InflectionNotes): string[] {
  return [...forms.values(), ...replaced.values()].filter((form) => /[ё\u0301]/.test(form));
}

const CASES = ['nomn', 'gent', 'datv', 'accs', 'ablt', 'loct'];

/** Of a noun that has a number, the cases that are missing there. */
function findGaps(
  { partOfSpeech }: DictionaryWord,
  forms: InflectedForm[],
  notes: InflectionNotes,
): string[] {
  if (partOfSpeech !== 'noun' || [...notes.replaced.values()].includes('')) return [];
  return ['sing', 'plur'].flatMap((number) => {
    const cases = new Set(forms.filter(({ tag }) => tag.NMbr === number).map(({ tag }) => tag.CAse));
    return cases.size ? CASES.filter((name) => !cases.has(name)).map((name) => `${number} ${name}`) : [];
  });
}

/** Two forms where a table has place for one: «сту́лы» and «сту́лья». */
function findRivals(forms: InflectedForm[], notes: InflectionNotes): string[] {
  const places = new Map<string, Set<string>>();
  for (const { text, tag } of forms) {
    const place = describePlace(tag);
    places.set(place, (places.get(place) ?? new Set()).add(text));
  }
  return [...places.values()]
    .filter((texts) => texts.size > 1)
    .map((texts) => [...texts])
    .filter((texts) => !texts.every((text) => notes.forms.has(stripRussianStressMarks(text))))
    .map((texts) => texts.join(' and '));
}

function createStressCheck(guessStress: GuessStress): (form: string) => boolean {
  const stresses = readStresses();
  const checked = new Map<string, boolean>();
  return (form) => {
    const text = form.toLowerCase();
    if (!text.includes('\u0301') || text.includes('ё')) return true;
    const listed = stresses.get(stripRussianStressMarks(text))?.forms;
    const isRight = checked.get(text) ?? (listed ?? [guessStress(text)]).includes(text);
    checked.set(text, isRight);
    return isRight;
  };
}
