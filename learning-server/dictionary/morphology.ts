import type { MorphReading, MorphTag } from 'az';
import { placeAccents } from './accents';
import type { DictionaryWord, DictionaryWords } from './words';

export type InflectedForm = { text: string; tag: MorphTag };
/** A word with all that inflection makes of it, stress marks included. */
export type Lexeme = { tag: MorphTag; forms: InflectedForm[] };

type Morph = (word: string) => MorphReading[];

let morph: Promise<Morph> | undefined;

/** The tables of all Russian forms. They take half a second and 50 MB, so nothing loads them before it must. */
function loadMorph(): Promise<Morph> {
  return (morph ??= import('az').then(
    ({ default: Az }) =>
      new Promise((resolve, reject) =>
        Az.Morph.init((error) => (error ? reject(error) : resolve((word) => Az.Morph(word)))),
      ),
  ));
}

/** What a part of speech of the dictionary may be called in the tables, the likeliest first. */
const TAGS: Record<string, string[]> = {
  noun: ['NOUN', 'ADJF'],
  verb: ['INFN'],
  adjective: ['ADJF', 'PRTF', 'ADJS'],
  adverb: ['ADVB', 'COMP', 'PRED'],
  pronoun: ['NPRO', 'ADJF', 'ADVB'],
  numeral: ['NUMR', 'ADJF', 'NOUN', 'ADVB'],
  preposition: ['PREP'],
  conjunction: ['CONJ'],
  particle: ['PRCL'],
  PRED: ['PRED', 'ADVB'],
  INTJ: ['INTJ'],
};

/** How a word is inflected; nothing for a word that the tables don't know as such. */
export async function findLexeme(word: DictionaryWord): Promise<Lexeme | undefined> {
  const readings = pickKnown((await loadMorph())(word.lemma))
    .filter((one) => isHead(one) || isEntry(one))
    // «все» is read as «всё» too, and «Марс» as somebody's name.
    .toSorted((a, b) => rateOddity(a, word) - rateOddity(b, word));
  const reading = TAGS[word.partOfSpeech]
    ?.map((name) => readings.find(({ tag }) => tag.POST === name))
    .find(Boolean);
  if (!reading) return undefined;
  const { tag } = reading;
  const forms = listForms(reading).filter((form) => isUsual(form.tag, tag) && isFormOf(word, tag, form.tag));
  // «человеков» stands with «людей», and «наилучший» with «лучший».
  const hasOtherStems = tag.Supr || tag.NMbr === 'plur';
  const stem = word.lemma.slice(0, 2).toLowerCase();
  const own = hasOtherStems ? forms.filter(({ text }) => text.startsWith(stem)) : forms;
  return { tag, forms: placeAccents(word, { tag, forms: own }) };
}

/** The words of which the text is an inflected form, the likeliest first. */
export async function findWordsByForm(words: DictionaryWords, text: string): Promise<DictionaryWord[]> {
  const read = await loadMorph();
  // Names are known only with their capital.
  const readings = pickKnown([...read(text), ...read(text.charAt(0).toUpperCase() + text.slice(1))]);
  const found = readings.flatMap((reading) =>
    listHeads(reading).flatMap((head) =>
      words
        .findByLemma(head.text)
        .filter((word) => isNamedSo(word, head.tag) && isFormOf(word, head.tag, reading.tag))
        .map((word) => ({ word, score: reading.score })),
    ),
  );
  // Rare forms have no score of their own; then the commoner word is the likelier.
  found.sort((a, b) => b.score - a.score || a.word.rank - b.word.rank);
  return [...new Set(found.map(({ word }) => word))];
}

function isNamedSo({ partOfSpeech }: DictionaryWord, { POST = '' }: MorphTag): boolean {
  return Boolean(TAGS[partOfSpeech]?.includes(POST));
}

/** Where a dictionary may list what was read: «детям» under «дети» and then under «ребёнок». */
function listHeads(reading: MorphReading): InflectedForm[] {
  const hasSameNumber = (form: InflectedForm) => Number(form.tag.NMbr === reading.tag.NMbr);
  return listForms(reading)
    .filter((form, place) => place === 0 || isHead(form))
    .sort((a, b) => hasSameNumber(b) - hasSameNumber(a));
}

/** What the tables hold; for words that are too new for them, what their ending suggests. */
function pickKnown(readings: MorphReading[]): MorphReading[] {
  const known = readings.filter((reading) => reading.parser === 'Dictionary');
  return known.length ? known : readings;
}

function listForms(reading: MorphReading): InflectedForm[] {
  return Array.from({ length: reading.formCnt }, (_, place) => {
    const form = reading.inflect(place);
    return { text: String(form), tag: form.tag };
  });
}

/** Whether a dictionary may list a word under the form. */
function isHead({ tag }: { tag: MorphTag }): boolean {
  const isInflected = tag.CAse ?? tag.NMbr ?? tag.POST === 'GRND';
  return !isInflected || tag.CAse === 'nomn' || tag.POST === 'ADJS';
}

function rateOddity(reading: MorphReading, { lemma }: DictionaryWord): number {
  // Of a word that is too new for the tables, the ending suggests a thing as well as somebody: «коворкинг».
  const isUnlikely = reading.tag.Name || (reading.tag.anim && reading.parser !== 'Dictionary');
  return (String(reading) === lemma.toLowerCase() ? 0 : 2) + (isUnlikely ? 1 : 0);
}

/** «себя» has no nominative. */
function isEntry(reading: MorphReading): boolean {
  return String(reading.tag) === String(reading.inflect(0).tag);
}

/**
 * The tables list «второй» with «два», «лучший» with «хороший» and «люди» with «человек». A dictionary
 * lists them apart, each with forms of its own.
 */
function isFormOf({ partOfSpeech }: DictionaryWord, head: MorphTag, form: MorphTag): boolean {
  if (head.POST === 'INFN') return true;
  if (Boolean(head.Anum) !== Boolean(form.Anum) || (head.Supr && !form.Supr)) return false;
  if (head.POST === 'ADJS' || head.POST === 'COMP') return form.POST === head.POST;
  if (head.POST === 'PRTF') return head.TEns === form.TEns && head.VOic === form.VOic && Boolean(form.CAse);
  if (head.NMbr === 'plur') return form.NMbr === 'plur';
  const isNoun = partOfSpeech === 'noun';
  if (head.POST !== 'ADJF' || (head.GNdr === 'masc' && !isNoun)) return true;
  return Boolean(form.CAse) && (form.NMbr === 'plur' ? isNoun : form.GNdr === head.GNdr);
}

/** Not a participle's declension, no abbreviation, not antiquated or careless, and no second ending such as «новою» beside «новой». */
function isUsual(form: MorphTag, head: MorphTag): boolean {
  const isVariant = Object.keys(form).some((name) => name.startsWith('V-'));
  if (head.POST === 'INFN' && form.CAse && !(form.CAse === 'nomn' && form.GNdr === 'masc')) return false;
  return !(
    isVariant ||
    form.incl ||
    (form.Abbr && !head.Abbr) ||
    form.Arch ||
    form.Infr ||
    form.Cmp2 ||
    (form.Supr && !head.Supr)
  );
}
