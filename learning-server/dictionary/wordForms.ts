import type { MorphTag } from 'az';
import { stripRussianStressMarks } from '../../src/contracts';
import type { GrammarFormGroup, GrammarFormTable } from '../../src/dictionary/dictionaryRecords';
import type { InflectedForm, Lexeme } from './morphology';

/** Rows or columns of a table: what stands at the edge, and the grammemes of the forms that belong there. */
type Edge = [label: string, wanted: Record<string, string | true | undefined>][];

const CASES: Edge = [
  ['一格', { CAse: 'nomn' }],
  ['二格', { CAse: 'gent', gen2: undefined }],
  ['第二属格', { gen2: true }],
  ['三格', { CAse: 'datv' }],
  ['四格', { CAse: 'accs' }],
  ['五格', { CAse: 'ablt' }],
  ['六格', { CAse: 'loct', loc2: undefined }],
  ['第二前置格', { loc2: true }],
];
const NUMBERS: Edge = [
  ['单数', { NMbr: 'sing' }],
  ['复数', { NMbr: 'plur' }],
];
const GENDERS: Edge = [
  ['阳性', { GNdr: 'masc' }],
  ['中性', { GNdr: 'neut' }],
  ['阴性', { GNdr: 'femn' }],
  ['复数', { NMbr: 'plur' }],
];
const PERSONS: Edge = [
  ['第一人称', { PErs: '1per' }],
  ['第二人称', { PErs: '2per' }],
  ['第三人称', { PErs: '3per' }],
];
/** «ему», but «к нему». */
const PLACES: Edge = [
  ['一般形式', { 'Af-p': undefined }],
  ['前置词后', { 'Af-p': true }],
];
const TENSES: Edge = [
  ['现在时', { TEns: 'pres' }],
  ['过去时', { TEns: 'past' }],
];
const ANY: Edge = [['形式', {}]];

/** What holds for the whole word, such as 性: 阴性. */
export function describeGrammar({ tag, forms }: Lexeme): Record<string, string> {
  const attributes: Record<string, string | false | undefined> = {};
  if (tag.POST === 'NOUN') {
    const gender = GENDERS.find(([, { GNdr }]) => GNdr && GNdr === tag.GNdr);
    const isPlural = !forms.some((form) => form.tag.NMbr === 'sing');
    attributes.性 = isPlural ? (tag.Pltm ? '只用复数' : '多用复数') : tag['Ms-f'] ? '共性' : gender?.[0];
    attributes.动物性 = tag.anim ? '动物名词' : '非动物名词';
    attributes.变格 = tag.Fixd && '不变格';
  } else if (tag.POST === 'INFN') {
    const aspects = ['perf', 'impf'].filter((aspect) =>
      forms.some((form) => form.tag.MOod && form.tag[aspect]),
    );
    attributes.体 = aspects.length > 1 ? '两体' : aspects.includes('perf') ? '完成体' : '未完成体';
    attributes.及物性 = tag.tran ? '及物动词' : '不及物动词';
    attributes.变位法 = describeConjugation(forms);
  } else if (tag.POST === 'ADJF') {
    const hasDegrees = forms.some((form) => form.tag.POST === 'ADJS' || form.tag.POST === 'COMP');
    attributes.类别 = (hasDegrees || tag.Qual) && '性质形容词';
  }
  return Object.fromEntries(
    Object.entries(attributes).flatMap(([name, value]) => (value ? [[name, value]] : [])),
  );
}

function describeConjugation(forms: InflectedForm[]): string | undefined {
  const [singular = '', plural = ''] = pickForms(forms, { PErs: '3per', MOod: 'indc' }).map(
    stripRussianStressMarks,
  );
  if (/[её]т(ся)?$/.test(singular) && /[ую]т(ся)?$/.test(plural)) return '第一变位法';
  if (/ит(ся)?$/.test(singular) && /[ая]т(ся)?$/.test(plural)) return '第二变位法';
  return plural && '特殊变位';
}

/** All forms in tables, as a grammar book lists them. */
export function buildFormGroups(lexeme: Lexeme): GrammarFormGroup[] {
  const groups = lexeme.tag.POST === 'INFN' ? buildVerbGroups(lexeme.forms) : buildNominalGroups(lexeme);
  return groups.filter(({ table, inline }) => table?.rows.length || inline?.length);
}

function buildNominalGroups({ tag, forms }: Lexeme): GrammarFormGroup[] {
  const declined = forms.filter((form) => form.tag.CAse);
  const short = forms.filter((form) => form.tag.POST === 'ADJS');
  const [comparative] = pickForms(forms, { POST: 'COMP' });
  return [
    { key: 'cases', title: '变格', table: buildTable(declined, CASES, chooseCaseColumns(tag, declined)) },
    { key: 'short', title: '短尾形式', table: buildTable(short, [['短尾', {}]], GENDERS) },
    {
      key: 'degrees',
      title: '比较等级',
      inline:
        comparative && tag.POST === 'ADJF'
          ? [
              { label: '比较级', values: [comparative] },
              { label: '最高级', values: [`са́мый ${forms[0]?.text}`] },
            ]
          : [],
    },
  ];
}

function chooseCaseColumns(tag: MorphTag, forms: InflectedForm[]): Edge {
  if (forms.some((form) => form.tag['Af-p'])) return PLACES;
  if (tag.POST === 'NOUN') return NUMBERS;
  return new Set(forms.map((form) => form.tag.GNdr)).size > 1 ? GENDERS : ANY;
}

function buildVerbGroups(forms: InflectedForm[]): GrammarFormGroup[] {
  // «Хо́чется» has no person in the tables.
  const indicative = forms
    .filter((form) => form.tag.MOod === 'indc')
    .map(({ text, tag }) => ({ text, tag: tag.TEns === 'past' ? tag : { PErs: '3per', ...tag } }));
  const past = indicative.filter((form) => form.tag.TEns === 'past');
  const imperative = forms.filter((form) => form.tag.MOod === 'impr' && form.tag.INvl === 'excl');
  const others = forms.filter(
    ({ tag }) => tag.POST === 'GRND' || (tag.POST === 'PRTF' && tag.CAse === 'nomn' && tag.GNdr === 'masc'),
  );
  return [
    ...buildPersonalGroups(indicative, pickForms(forms, { POST: 'INFN' })[0]),
    { key: 'past', title: '过去时', table: buildTable(past, [['过去时', {}]], GENDERS) },
    { key: 'imperative', title: '命令式', table: buildTable(imperative, [['命令式', {}]], NUMBERS) },
    {
      key: 'participles',
      title: '形动词和副动词',
      table: buildTable(
        others,
        [
          ['主动形动词', { VOic: 'actv' }],
          ['被动形动词', { VOic: 'pssv' }],
          ['副动词', { POST: 'GRND' }],
        ],
        TENSES,
      ),
    },
  ];
}

function buildPersonalGroups(indicative: InflectedForm[], infinitive = ''): GrammarFormGroup[] {
  const build = (tense: string) =>
    buildTable(
      indicative.filter((form) => form.tag.TEns === tense),
      PERSONS,
      NUMBERS,
    );
  const [present, future] = [build('pres'), build('futr')];
  // «Испо́льзую» is said of today as of tomorrow.
  const isBoth = JSON.stringify(present) === JSON.stringify(future);
  const groups = [
    { key: 'personal', title: isBoth ? '现在时和将来时' : '现在时', table: present },
    { key: 'future', title: '将来时', table: isBoth ? buildTable([], PERSONS, NUMBERS) : future },
  ].filter(({ table }) => table.rows.length);
  const isImperfective = present.rows.length > 0 && !future.rows.length;
  // «Мне бу́дет хоте́ться»
  const auxiliary = indicative.some(({ tag }) => tag.PErs === '1per') ? 'бу́ду, бу́дешь…' : 'бу́дет';
  return groups.map((group) => ({
    ...group,
    ...((isImperfective || isBoth) && { note: `将来时：${auxiliary} + ${infinitive}` }),
  }));
}

/** Rows and columns without any form are left out. */
function buildTable(forms: InflectedForm[], rows: Edge, columns: Edge): GrammarFormTable {
  const isFilled = (wanted: Edge[number][1]) => pickForms(forms, wanted).length > 0;
  const filledColumns = columns.filter(([, wanted]) => isFilled(wanted));
  return {
    columns: filledColumns.map(([label]) => label),
    rows: rows
      .filter(([, wanted]) => isFilled(wanted))
      .map(([label, inRow]) => ({
        label,
        cells: filledColumns.map(([, inColumn]) => pickForms(forms, { ...inRow, ...inColumn }).join(' / ')),
      })),
  };
}

/** The forms with all those grammemes. */
export function pickForms(forms: InflectedForm[], wanted: Partial<MorphTag>): string[] {
  const fitting = forms.filter(({ tag }) =>
    Object.entries(wanted).every(([category, grammeme]) => tag[category] === grammeme),
  );
  return [...new Set(fitting.map((form) => form.text))];
}
