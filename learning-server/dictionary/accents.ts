import { stripRussianStressMarks } from '../../src/contracts';
import { readContentLines } from './content';
import type { InflectedForm, Lexeme } from './morphology';
import type { DictionaryWord } from './words';

/**
 * Where the stress goes when a word is inflected, in the letters of Russian grammars.
 * Nouns: a on the stem; b on the ending; c on the ending in the plural; d in the singular; e in the plural
 * but for its nominative; f everywhere else; h as f, but for the accusative singular too; i as d, but for it;
 * g on the stem's last vowel in the plural.
 * Verbs have a letter for the present and one for the past. a on the stem; b on the ending; c on the ending
 * in the first person, or the feminine; d as c, and on the prefix elsewhere.
 * Short adjectives: a on the stem; b on the ending; c on the ending in the feminine; d as c, but the first vowel.
 */
type AccentPattern = string;

const VOWEL = /[аеёиоуыэюя]/gi;
const STRESS_MARK = '\u0301';

function countVowels(text: string): number {
  return text.match(VOWEL)?.length ?? 0;
}

/** Marks the vowel of that number, counted from 1. One vowel or a ё needs no mark. */
function markVowel(text: string, number: number): string {
  if (countVowels(text) < 2 || /ё/i.test(text)) return text;
  let count = 0;
  return text.replace(VOWEL, (vowel) => ((count += 1) === number ? vowel + STRESS_MARK : vowel));
}

/** The number of the stressed vowel. */
function findStressedVowel(stress: string): number {
  const marked = /^.*?(ё|\u0301)/i.exec(stress)?.[0];
  return marked ? countVowels(stripRussianStressMarks(marked)) : 1;
}

let listed: { patterns: Map<string, AccentPattern>; forms: Map<string, Map<string, string>> } | undefined;

/** `noun b: стол нож` gives a pattern, `де́ти = дете́й` single forms. */
function readListedAccents() {
  if (listed) return listed;
  const patterns = new Map<string, AccentPattern>();
  const forms = new Map<string, Map<string, string>>();
  for (const line of readContentLines('accents.txt')) {
    const [head = '', words = ''] = line.split(/ = |: /);
    const list = words.split(/\s+/);
    const [partOfSpeech = '', pattern] = head.split(' ');
    if (pattern) for (const word of list) patterns.set(`${word} ${partOfSpeech}`, pattern);
    else forms.set(head, new Map(list.map((form) => [stripRussianStressMarks(form), form])));
  }
  return (listed = { patterns, forms });
}

/** The same forms, with their stress marks. */
export function placeAccents(word: DictionaryWord, lexeme: Lexeme): InflectedForm[] {
  const { patterns, forms } = readListedAccents();
  const pattern = patterns.get(`${word.stress} ${word.partOfSpeech}`) ?? guessPattern(word, lexeme);
  const single = forms.get(word.stress);
  const findVowel = choosePlace(word, lexeme, pattern);
  return lexeme.forms.map((form) => ({
    ...form,
    text: single?.get(form.text) ?? markVowel(form.text, findVowel(form)),
  }));
}

function choosePlace(word: DictionaryWord, { tag }: Lexeme, pattern: AccentPattern): Place {
  const lemmaVowel = findStressedVowel(word.stress);
  if (tag.POST === 'NOUN') return placeInNoun(pattern, lemmaVowel, word.lemma);
  if (tag.POST === 'INFN') return placeInVerb(pattern, lemmaVowel, word.lemma);
  return placeInAdjective(pattern, lemmaVowel, word.lemma);
}

/** The usual pattern of a word that looks so. */
function guessPattern(word: DictionaryWord, { tag, forms }: Lexeme): AccentPattern {
  const { lemma, stress } = word;
  const isOnLast = findStressedVowel(stress) === countVowels(lemma.replace(/ся$/, ''));
  if (tag.POST === 'INFN') {
    if (!isOnLast) return 'aa';
    const thirdPerson = forms.find((form) => form.tag.PErs === '3per')?.text ?? '';
    const past = /(ти|[сз]ть|чь)(с[яь])?$/.test(lemma) ? 'b' : 'a';
    if (/(ё|и)т(ся)?$/.test(thirdPerson)) return `b${past}`;
    return /[аеиоуыя]ет(ся)?$/.test(thirdPerson) ? `a${past}` : `c${past}`;
  }
  if (tag.POST === 'NOUN') {
    const genitive = forms.find((form) => form.tag.CAse === 'gent')?.text ?? '';
    // The stressed vowel of «оте́ц» is gone in «отца́».
    const losesVowel = /[^аяоеё]$/.test(lemma) && countVowels(genitive) === countVowels(lemma);
    return isOnLast && (losesVowel || /[аяоеё]$/.test(lemma)) ? 'b' : 'a';
  }
  return lemma.endsWith('ой') || (countVowels(lemma) < 3 && !lemma.endsWith('ний')) ? 'c' : 'a';
}

type Place = (form: InflectedForm) => number;

function placeInNoun(pattern: AccentPattern, lemmaVowel: number, lemma: string): Place {
  const stemVowels = countVowels(lemma) - (/[аяоеё]$/.test(lemma) ? 1 : 0);
  return ({ text, tag }) => {
    const count = countVowels(text);
    const onEnding = tag.CAse === 'ablt' && /([ая]ми|ью)$/.test(text) ? count - 1 : count;
    if (text === lemma) return lemmaVowel;
    if (tag.loc2) return count;
    if (tag.NMbr === 'sing') {
      if (tag.CAse === 'accs' && /[hi]/.test(pattern)) return 1;
      return /[bdfhi]/.test(pattern) ? onEnding : lemmaVowel;
    }
    // The accusative is the nominative or the genitive.
    const isNominative = tag.CAse === 'nomn' || (tag.CAse === 'accs' && !tag.anim);
    if (/[bc]/.test(pattern) || (/[efh]/.test(pattern) && !isNominative)) return onEnding;
    if (/[dgi]/.test(pattern)) return stemVowels;
    return /[fh]/.test(pattern) ? 1 : lemmaVowel;
  };
}

function placeInAdjective(pattern: AccentPattern, lemmaVowel: number, lemma: string): Place {
  const stemVowel = pattern === 'd' || lemma.endsWith('ой') ? 1 : lemmaVowel;
  return ({ text, tag }) => {
    const count = countVowels(text);
    if (tag.POST === 'COMP') return pattern === 'a' && /е[ей]$/.test(text) ? lemmaVowel : count - 1;
    if (tag.POST !== 'ADJS') return lemmaVowel;
    return pattern === 'b' || (pattern !== 'a' && tag.GNdr === 'femn') ? count : stemVowel;
  };
}

function placeInVerb([present = 'a', past = 'a']: AccentPattern, lemmaVowel: number, lemma: string): Place {
  const isOnSuffix = lemmaVowel === countVowels(lemma.replace(/ся$/, ''));
  return ({ text: written, tag }) => {
    const text = written.replace(/с[яь]$/, '');
    const count = countVowels(text);
    const lastOfStem = (ending: number) => (isOnSuffix ? count - ending : lemmaVowel);
    if (tag.POST === 'INFN') return lemmaVowel;
    if (tag.MOod === 'impr') return isOnSuffix ? countVowels(text.replace(/те$/, '')) : lemmaVowel;
    if (tag.TEns === 'past' && tag.MOod) {
      if (past === 'b' || (past !== 'a' && tag.GNdr === 'femn')) return count;
      if (past === 'd') return 1;
      return lastOfStem(tag.GNdr === 'masc' ? 0 : 1);
    }
    if (tag.PErs) {
      const ending = /[еи]те$/.test(text) ? 2 : 1;
      const isOnEnding = present === 'b' || (present === 'c' && tag.PErs === '1per' && tag.NMbr === 'sing');
      return isOnEnding ? count - ending + 1 : lastOfStem(ending);
    }
    if (tag.POST === 'GRND') {
      if (tag.TEns === 'past') return lastOfStem(0);
      return present === 'a' ? lastOfStem(1) : count;
    }
    return placeInParticiple(present, past);

    function placeInParticiple(present: string, past: string): number {
      const isPast = tag.TEns === 'past';
      if (tag.VOic === 'actv')
        return isPast ? lastOfStem(1) : /[ая]щий$/.test(text) && present !== 'a' ? count - 1 : lastOfStem(2);
      if (!isPast) return lastOfStem(text.endsWith('емый') ? 2 : 1);
      if (past === 'd') return 1;
      if (tag.POST === 'PRTS' && present === 'b' && /ен[аоы]$/.test(text)) return count;
      const isBeforeSuffix = isOnSuffix && !/[ыия]т(ый|а|о|ы)?$/.test(text);
      return isBeforeSuffix ? Math.max(1, lemmaVowel - 1) : lemmaVowel;
    }
  };
}
