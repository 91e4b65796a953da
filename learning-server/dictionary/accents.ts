import { stripRussianStressMarks } from '../../src/contracts';
import type { InflectionNotes } from './inflectionNotes';
import type { InflectedForm, Lexeme } from './morphology';
import type { DictionaryWord } from './words';

/**
 * Where the stress goes when a word is inflected, in the letters of Russian grammars.
 * Nouns: a on the stem; b on the ending; c on the ending in the plural; d in the singular; e in the plural
 * but for its nominative; f everywhere else; h as f, but for the accusative singular too; i as d, but for it;
 * g on the stem's last vowel in the plural.
 * Verbs have a letter for the present and one for the past. a on the stem; b on the ending; c on the ending
 * in the first person, or the feminine; d as c, and on the prefix elsewhere.
 * Short adjectives: a on the stem; b on the ending; c on the ending in the feminine and the plural; d in the feminine,
 * and on the first vowel elsewhere; e in the feminine only; f as a, but the degrees: «здорове́е».
 */
type AccentPattern = string;

const VOWEL = /[аеёиоуыэюя]/gi;
const STRESS_MARK = '\u0301';

function countVowels(text: string): number {
  return text.match(VOWEL)?.length ?? 0;
}

/** Marks the vowel of that number, counted from 1. One vowel or a ё needs no mark. */
function markVowel(text: string, number: number): string {
  if (countVowels(text) < 2 || /ё|\u0301/i.test(text)) return text;
  let count = 0;
  return text.replace(VOWEL, (vowel) => ((count += 1) === number ? vowel + STRESS_MARK : vowel));
}

/** The number of the stressed vowel. */
function findStressedVowel(stress: string): number {
  const marked = /^.*?(ё|\u0301)/i.exec(stress)?.[0];
  return marked ? countVowels(stripRussianStressMarks(marked)) : 1;
}

/** The same forms, with their stress marks. */
export function placeAccents(
  word: DictionaryWord,
  lexeme: Lexeme,
  { marks, forms }: InflectionNotes,
): InflectedForm[] {
  const pattern = marks.find((mark) => /^[a-i]{1,2}$/.test(mark)) ?? guessPattern(word, lexeme);
  const findVowel = choosePlace(word, lexeme, pattern);
  return lexeme.forms.map((form) => ({
    ...form,
    text: markVowel(forms.get(form.text) ?? form.text, findVowel(form)),
  }));
}

function choosePlace(word: DictionaryWord, lexeme: Lexeme, pattern: AccentPattern): Place {
  const { tag } = lexeme;
  const lemmaVowel = findStressedVowel(word.stress);
  if (tag.POST === 'NOUN') return placeInNoun(pattern, lemmaVowel, word.lemma);
  if (tag.POST === 'INFN') return placeInVerb(pattern, lemmaVowel, word, lexeme);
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
    const isOnEnding =
      pattern === 'b' ||
      (!/[af]/.test(pattern) && tag.GNdr === 'femn') ||
      (pattern === 'c' && tag.NMbr === 'plur');
    return isOnEnding ? count : stemVowel;
  };
}

function placeInVerb(
  [present = 'a', past = 'a']: AccentPattern,
  lemmaVowel: number,
  { lemma }: DictionaryWord,
  { forms }: Lexeme,
): Place {
  const isReflexive = /с[яь]$/.test(lemma);
  const isOnSuffix = lemmaVowel === countVowels(lemma.replace(/ся$/, ''));
  // «решена́» beside «решённый».
  const hasStressedSuffix = forms.some(({ text }) => /ённый$/.test(text));
  return ({ text: written, tag }) => {
    const text = isReflexive ? written.replace(/с[яь]$/, '') : written;
    const count = countVowels(text);
    /** The vowel before an ending of so many vowels. */
    const beforeEnding = (ending: number) => (isOnSuffix ? count - ending : lemmaVowel);
    if (tag.POST === 'INFN') return lemmaVowel;
    if (tag.MOod === 'impr') return isOnSuffix ? countVowels(text.replace(/те$/, '')) : lemmaVowel;
    if (tag.TEns === 'past' && tag.MOod) {
      if (past === 'b' || (past !== 'a' && tag.GNdr === 'femn')) return count;
      if (past === 'd') return 1;
      return beforeEnding(tag.GNdr === 'masc' ? 0 : 1);
    }
    if (tag.PErs) {
      const ending = /[еи]те$/.test(text) ? 2 : 1;
      const isOnEnding = present === 'b' || (present === 'c' && tag.PErs === '1per' && tag.NMbr === 'sing');
      return isOnEnding ? count - ending + 1 : beforeEnding(ending);
    }
    // «дава́я», «дава́емый», though «даёт».
    const isOnStem = present === 'a' || /(да|ста|зна)ва(я|ем.*)$/.test(text);
    if (tag.POST === 'GRND') {
      if (tag.TEns === 'past') return beforeEnding(/вши$/.test(text) ? 1 : 0);
      return isOnStem ? beforeEnding(1) : count;
    }
    return placeInParticiple();

    function placeInParticiple(): number {
      if (tag.VOic === 'actv') {
        if (tag.TEns === 'past') return beforeEnding(1);
        const isOnSecond = present === 'b' || (present === 'c' && /[ая]щий$/.test(text));
        return isOnSecond ? count - 1 : beforeEnding(2);
      }
      const ending = countVowels(/(ый|[аоы])$/.exec(text)?.[0].replace('й', '') ?? '');
      if (tag.TEns !== 'past') return isOnStem ? beforeEnding(ending + 1) : count - ending;
      if (hasStressedSuffix) return count;
      // «Начата́», though «на́чатый».
      if (/та$/.test(text) && /[cd]/.test(past)) return count;
      if (past === 'd') return 1;
      const isBeforeSuffix = isOnSuffix && !/[ыияеа]т(ый|а|о|ы)?$/.test(text) && !/[сз]ть$/.test(lemma);
      return isBeforeSuffix ? Math.max(1, lemmaVowel - 1) : lemmaVowel;
    }
  };
}
