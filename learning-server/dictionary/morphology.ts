import type { MorphReading, MorphTag } from 'az';
import { stripRussianStressMarks } from '../../src/contracts';
import { placeAccents } from './accents';
import { findInflectionNotes, type InflectionNotes } from './inflectionNotes';
import { isUsual, RARE } from './usualForms';
import { findUsualReading } from './usualReadings';
import type { DictionaryWord, DictionaryWords } from './words';

export type InflectedForm = { text: string; tag: MorphTag };
/** A word with all that inflection makes of it, stress marks included. */
export type Lexeme = { tag: MorphTag; forms: InflectedForm[] };

type Morph = (word: string) => MorphReading[];

let morph: Promise<Morph> | undefined;

/** What is longer is no Russian word, and the tables would look for its parts for minutes. */
const MAX_WORD_LENGTH = 50;

/** The tables of all Russian forms. They take half a second and 50 MB, so nothing loads them before it must. */
function loadMorph(): Promise<Morph> {
  return (morph ??= import('az').then(
    ({ default: Az }) =>
      new Promise((resolve, reject) =>
        Az.Morph.init((error) => {
          if (error) return reject(error);
          resolve((word) => (word.length > MAX_WORD_LENGTH ? [] : Az.Morph(word)));
        }),
      ),
  ));
}

/** What a part of speech of the dictionary may be called in the tables, the likeliest first. */
const TAGS: Record<string, string[]> = {
  noun: ['NOUN', 'ADJF'],
  verb: ['INFN'],
  adjective: ['ADJF', 'PRTF', 'ADJS'],
  adverb: ['ADVB', 'COMP', 'PRED'],
  pronoun: ['ADJF', 'NPRO', 'ADVB', 'ADJS'],
  numeral: ['NUMR', 'ADJF', 'NOUN', 'ADVB'],
  preposition: ['PREP'],
  conjunction: ['CONJ'],
  particle: ['PRCL'],
  PRED: ['PRED', 'ADVB'],
  INTJ: ['INTJ'],
};

/** How a word is inflected; nothing for a word that the tables don't know as such. */
export async function findLexeme(word: DictionaryWord): Promise<Lexeme | undefined> {
  const [lexeme] = await findLexemes(word);
  return lexeme;
}

/**
 * Several words may be spelled so: «лев» is a lion and a coin. More than one answer means that nothing tells which the
 * dictionary describes; `content/inflection.txt` should.
 */
export async function findLexemes(word: DictionaryWord): Promise<Lexeme[]> {
  const notes = findInflectionNotes(word);
  if (notes.marks.includes('none')) return [];
  if (notes.marks.includes('fixed')) return [buildFixedLexeme(word, notes)];
  const readings = (await readLemma(word.lemma)).filter((one) => isHead(one) || isEntry(one));
  const fitting = TAGS[word.partOfSpeech]
    ?.map((name) =>
      readings.filter(
        ({ tag }) => tag.POST === name && !(name === 'ADJF' && word.partOfSpeech === 'noun' && tag.Fixd),
      ),
    )
    .find((found) => found.length);
  if (!fitting) return [];
  const rated = fitting.map((reading) => ({ reading, oddity: rateOddity(reading, word, notes) }));
  const least = Math.min(...rated.map(({ oddity }) => oddity));
  const lexemes = rated
    .filter(({ oddity }) => oddity === least)
    .map(({ reading }) => buildLexeme(word, reading, notes));
  return [...new Map(lexemes.map((lexeme) => [describeLexeme(lexeme), lexeme])).values()];
}

/** Some words stand there without their ё only: «лен». */
async function readLemma(lemma: string): Promise<MorphReading[]> {
  const read = await loadMorph();
  const readings = pickKnown(read(lemma));
  return readings.length ? readings : pickKnown(read(lemma.replaceAll('ё', 'е')));
}

function buildLexeme(word: DictionaryWord, reading: MorphReading, notes: InflectionNotes): Lexeme {
  const { tag } = reading;
  const isThing = notes.marks.includes('inan') && Boolean(tag.anim);
  const forms = (isThing ? inflectAsThing(listForms(reading)) : listForms(reading))
    .filter((form) => isUsual(form, tag, word, notes) && isFormOf(word, tag, form.tag))
    // «высочайший» stands with «высший».
    .filter(({ text }) => !tag.Supr || text.startsWith(word.lemma.slice(0, -2)))
    .flatMap((form) => {
      // The tables write «произвёдший».
      const text = notes.replaced.get(form.text) ?? form.text.replace(/ё(?=[дт]ший)/, 'е');
      return text ? [{ ...form, text: copyCapitals(word.lemma, text) }] : [];
    });
  forms.push(...notes.added.flatMap(({ place, text }) => buildAddedForms(tag, place, text)));
  return {
    tag: describeHead(word, tag, notes),
    forms: placeAccents(word, { tag, forms: preferListed(forms, notes) }, notes),
  };
}

/** The tables know «навига́тор» as a person only. Of a device, the accusative is the nominative. */
function inflectAsThing(forms: InflectedForm[]): InflectedForm[] {
  return forms.map((form) => {
    const { CAse, GNdr, NMbr } = form.tag;
    if (CAse !== 'accs' || (GNdr === 'femn' && NMbr === 'sing')) return form;
    const nominative = forms.find(({ tag }) => tag.CAse === 'nomn' && tag.NMbr === NMbr);
    return { ...form, text: nominative?.text ?? form.text };
  });
}

/** Of a noun without endings that is too new for the tables: «капучи́но». Without a gender it is a plural: «США». */
function buildFixedLexeme(word: DictionaryWord, notes: InflectionNotes): Lexeme {
  const tag = describeHead(word, { POST: 'NOUN', Fixd: true, Pltm: true }, notes);
  const NMbr = tag.GNdr ? 'sing' : 'plur';
  const cases = ['nomn', 'gent', 'datv', 'accs', 'ablt', 'loct'];
  return { tag, forms: cases.map((CAse) => ({ text: word.stress, tag: { ...tag, NMbr, CAse } })) };
}

function buildAddedForms(head: MorphTag, place: string, text: string): InflectedForm[] {
  if (place === 'short') {
    return [{ text, tag: { POST: 'ADJS', GNdr: 'masc', NMbr: 'sing' } }];
  }
  if (place !== 'impr') return [{ text, tag: { ...head, CAse: place } }];
  const tag = { POST: 'VERB', MOod: 'impr', INvl: 'excl' };
  return [
    { text, tag: { ...tag, NMbr: 'sing' } },
    { text: `${text}те`, tag: { ...tag, NMbr: 'plur' } },
  ];
}

/** The tables know «больно́й» as an adjective, and «судья́» as feminine. */
function describeHead({ partOfSpeech }: DictionaryWord, tag: MorphTag, { marks }: InflectionNotes): MorphTag {
  const gender = marks.find((mark) => ['masc', 'femn', 'neut'].includes(mark));
  const isIntransitive = marks.includes('intr');
  return {
    ...tag,
    ...(partOfSpeech === 'noun' &&
      tag.POST === 'ADJF' && { POST: 'NOUN', anim: marks.includes('anim') || undefined }),
    ...(gender && { GNdr: gender, 'Ms-f': undefined }),
    ...(marks.includes('inan') && { anim: undefined }),
    ...(isIntransitive && { tran: undefined }),
    // Not what the tables say: they call «ка́менный» a quality too.
    Qual: marks.includes('colour') || undefined,
  };
}

/** «чудеса́» and no «чуда́» beside it; but «часа́» beside «ча́са». */
function preferListed(forms: InflectedForm[], notes: InflectionNotes): InflectedForm[] {
  const isListed = ({ text }: InflectedForm) => notes.forms.has(stripRussianStressMarks(text));
  const settled = new Set(forms.filter(isListed).map(({ tag }) => describePlace(tag)));
  return forms.filter((form) => isListed(form) || !settled.has(describePlace(form.tag)));
}

/** Where in its tables a form stands. */
export function describePlace(tag: MorphTag): string {
  return PLACE_CATEGORIES.map((category) => String(tag[category])).join();
}

const PLACE_CATEGORIES = 'POST CAse NMbr GNdr PErs TEns MOod VOic INvl perf inan anim gen2 loc2 Af-p'.split(
  ' ',
);

/** What a learner would see of it. */
function describeLexeme({ tag, forms }: Lexeme): string {
  const kind = [tag.anim, tag.GNdr, tag.tran].map(String).join();
  return [kind, ...forms.map((form) => form.text)].join(' ');
}

/** The tables know names in small letters only. */
function copyCapitals(lemma: string, form: string): string {
  return form.replace(/(^|-)./g, (start, _hyphen, place) =>
    lemma.slice(place, place + start.length) === start.toUpperCase() ? start.toUpperCase() : start,
  );
}

/** «Ири́ны», «Ди́мина»: it is no word of a dictionary. */
export async function isPersonalName(text: string): Promise<boolean> {
  const name = text.charAt(0).toUpperCase() + text.slice(1);
  return (await loadMorph())(name).some(({ tag }) => tag.Name || tag.Surn || tag.Patr || tag.Poss);
}

/** Whether Russian has the word in this form, be it in our dictionary or not. */
export async function isRussianForm(text: string): Promise<boolean> {
  return (await loadMorph())(text).some(({ parser }) => parser === 'Dictionary');
}

/** «Погоди́те-ка», «я-то», «да-да»: the word, and what only lends it weight. */
const WITH_PARTICLE = /^(.+)-(?:ка|то|\1)$/i;

/** The words of which the text is an inflected form, the likeliest first. */
export async function findWordsByForm(words: DictionaryWords, text: string): Promise<DictionaryWord[]> {
  const found = await findInflected(words, text);
  const [, plain] = WITH_PARTICLE.exec(text) ?? [];
  if (found.length || !plain) return found;
  const written = words.findByLemma(plain);
  return written.length ? written : findInflected(words, plain);
}

async function findInflected(words: DictionaryWords, text: string): Promise<DictionaryWord[]> {
  const read = await loadMorph();
  // Names are known only with their capital.
  const readings = pickKnown([...read(text), ...read(text.charAt(0).toUpperCase() + text.slice(1))]);
  const scores = new Map<DictionaryWord, number>();
  for (const reading of readings) {
    for (const head of listHeads(reading)) {
      for (const word of words.findByLemma(head.text)) {
        const isMeant = isNamedSo(word, head.tag) && isFormOf(word, head.tag, reading.tag);
        if (isMeant) scores.set(word, Math.max(reading.score, scores.get(word) ?? 0));
      }
    }
  }
  for (const word of indexNotedForms(words).get(text.toLowerCase()) ?? []) scores.set(word, 1);
  const usual = findUsualReading(words, text) ?? [];
  const found = await Promise.all(
    [...scores].map(async ([word, score]) => ({
      word,
      score: usual.includes(word) ? Infinity : score,
      isShown: Number((await listWrittenForms(word)).has(text.toLowerCase())),
    })),
  );
  // First the words whose own tables have the form. Rare forms have no score; then the commoner word is the likelier.
  return found
    .sort((a, b) => b.isShown - a.isShown || b.score - a.score || a.word.rank - b.word.rank)
    .map(({ word }) => word);
}

let notedForms: Map<string, DictionaryWord[]> | undefined;

/** Words by their forms that the tables lack: «в Сиа́не». */
function indexNotedForms(words: DictionaryWords): Map<string, DictionaryWord[]> {
  if (notedForms) return notedForms;
  notedForms = new Map();
  for (const word of words.list()) {
    const { added, replaced } = findInflectionNotes(word);
    const others = added.flatMap(({ place, text }) => buildAddedForms({}, place, text));
    for (const form of [...replaced.values(), ...others.map(({ text }) => text)]) {
      const spelling = stripRussianStressMarks(form).toLowerCase();
      notedForms.set(spelling, [...(notedForms.get(spelling) ?? []), word]);
    }
  }
  return notedForms;
}

/** The words of the dictionary that have the form with this stress: wine as well as guilt has «вина́». */
export async function findOwners(words: DictionaryWords, form: string): Promise<DictionaryWord[]> {
  const found = await findWordsByForm(words, stripRussianStressMarks(form));
  const isOwner = await Promise.all(found.map(async (word) => (await listWrittenForms(word)).has(form)));
  return found.filter((_word, place) => isOwner[place]);
}

/** The forms of a word in small letters. The noun of «за́ город» has no mark, so they stand here without it too. */
export async function listWrittenForms(word: DictionaryWord): Promise<Set<string>> {
  const forms = (await findLexeme(word))?.forms.map(({ text }) => text) ?? [];
  const written = [word.stress, ...forms].map((form) => form.toLowerCase());
  return new Set([...written, ...written.map(stripRussianStressMarks)]);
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
  return Array.from({ length: reading.formCnt }, (_, place) => reading.inflect(place)).flatMap((form) =>
    // Of «одну-единственную» the tables make forms that are none.
    form.tag ? { text: String(form), tag: form.tag } : [],
  );
}

/** Whether a dictionary may list a word under the form. */
function isHead({ tag }: { tag: MorphTag }): boolean {
  const isInflected = tag.CAse ?? tag.NMbr ?? tag.POST === 'GRND';
  return !isInflected || tag.CAse === 'nomn' || tag.POST === 'ADJS';
}

/** What notes may say to tell words apart. */
const TELLING = ['anim', 'inan', 'masc', 'femn', 'neut', 'perf', 'impf', 'tran', 'intr'];

/** How much speaks against a word of the tables being the one that the dictionary describes. */
function rateOddity(reading: MorphReading, word: DictionaryWord, { marks, forms }: InflectionNotes): number {
  const head = reading.inflect(0);
  const { tag } = reading;
  const written = listForms(reading).map(({ text }) => text);
  const objections: [weight: number, isGiven: boolean][] = [
    [32, marks.some((mark) => TELLING.includes(mark) && !tag[mark])],
    [64, [...forms.keys()].some((form) => !written.includes(form))],
    // «все» is read as «всё» too.
    [16, String(reading) !== word.lemma.toLowerCase()],
    [8, Boolean(word.aspect && !tag[word.aspect])],
    // «воскресение» has «воскресенье» among its forms.
    [4, String(head) !== word.lemma.toLowerCase()],
    // Somebody may be called «Марс».
    [2, Boolean(tag.Name) || RARE.some((mark) => tag[mark])],
    // Words without endings, and «два», are listed once for each number and gender.
    [1, tag.NMbr === 'plur'],
    [1, tag.POST !== 'NOUN' && Boolean(tag.GNdr) && tag.GNdr !== 'masc'],
    [1, word.lemma !== word.lemma.toLowerCase() && !tag.Geox],
    // Of a word that is too new for the tables, the ending suggests a thing as well as somebody: «коворкинг».
    [1, Boolean(tag.anim) && reading.parser !== 'Dictionary'],
  ];
  return objections.reduce((sum, [weight, isGiven]) => sum + (isGiven ? weight : 0), 0);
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
