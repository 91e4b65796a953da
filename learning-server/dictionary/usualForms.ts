import type { MorphTag } from 'az';
import type { InflectionNotes } from './inflectionNotes';
import type { InflectedForm } from './morphology';
import type { DictionaryWord } from './words';

/** Of forms that careful writers don't use today, or not of this word: «отче», «чаво», «сохраня». */
export const RARE = ['Abbr', 'Arch', 'Cmp2', 'Dist', 'Fimp', 'Infr', 'Litr', 'Slng', 'Supr', 'incl', 'voct'];
/** «Ча́шка ча́ю», «в саду́»: only some words are used so. */
const SECOND_CASES = ['gen2', 'loc2'];

/** Whether a learner should meet the form. */
export function isUsual(
  form: InflectedForm,
  head: MorphTag,
  word: DictionaryWord,
  notes: InflectionNotes,
): boolean {
  const { text, tag } = form;
  const { marks } = notes;
  const isListed = notes.forms.has(text);
  if (!isListed && RARE.some((mark) => tag[mark] && !head[mark])) return false;
  const isName = word.lemma !== word.lemma.toLowerCase();
  if (tag.NMbr === 'plur' && (marks.includes('sing') || (isName && head.NMbr === 'sing'))) return false;
  if (SECOND_CASES.some((name) => tag[name] && !marks.includes(name))) return false;
  // «Новою» stands beside «новой»; but no other form than «вернувшись» is there.
  const isVariant = Object.keys(tag).some((name) => name.startsWith('V-'));
  if (isVariant && !isListed && !text.endsWith('вшись')) return false;
  if (head.POST === 'INFN') return isUsualOfVerb(form, word, marks);
  const hasNone = marks.includes('relational') || marks.includes('colour');
  if (tag.POST === 'ADJS') return !hasNone;
  if (tag.POST === 'COMP') return !hasNone && !marks.includes('absolute');
  const other = marks.includes('anim') ? 'inan' : marks.includes('inan') ? 'anim' : '';
  return tag.POST !== 'ADJF' || !tag[other];
}

function isUsualOfVerb({ text, tag }: InflectedForm, { aspect }: DictionaryWord, marks: string[]): boolean {
  // «Доводи́ть» is perfective too, when somebody has worn out his boots.
  const isOfOtherVerb =
    (aspect === 'impf' && !marks.includes('both') && tag.perf) ||
    (marks.includes('perf') && tag.impf) ||
    (marks.includes('impf') && tag.perf);
  // Nobody says «зна́ченный», «гото́вимый» or «дава́в».
  const isOddParticiple =
    (marks.includes('intr') && tag.VOic === 'pssv') ||
    (tag.impf &&
      tag.VOic === 'pssv' &&
      (tag.TEns === 'past' ||
        tag.POST === 'PRTS' ||
        /(?<!люб|вод|нос|воз|хран|суд)им(ый|а|о|ы)?$/.test(text)));
  const isOddGerund = tag.impf && tag.POST === 'GRND' && tag.TEns === 'past';
  const isDeclined = tag.CAse && !(tag.CAse === 'nomn' && tag.GNdr === 'masc');
  return !isOfOtherVerb && !isOddParticiple && !isOddGerund && !isDeclined;
}
