/** Parts of speech as three sources name them. */
const PART_OF_SPEECH_LABELS = new Map([
  ['ADJF', '形容词'],
  ['ADJS', '形容词'],
  ['ADVB', '副词'],
  ['COMP', '比较级'],
  ['CONJ', '连接词'],
  ['GRND', '副动词'],
  ['INFN', '不定式'],
  ['INTJ', '感叹词'],
  ['NOUN', '名词'],
  ['NPRO', '代词'],
  ['NUMR', '数词'],
  ['PRED', '谓语副词'],
  ['PREP', '前置词'],
  ['PRCL', '小品词'],
  ['PRTF', '形动词'],
  ['PRTS', '短尾形动词'],
  ['VERB', '动词'],
  ['noun', '名词'],
  ['verb', '动词'],
  ['adjective', '形容词'],
  ['adverb', '副词'],
  ['infinitive', '不定式'],
  ['preposition', '前置词'],
  ['conjunction', '连接词'],
  ['particle', '小品词'],
  ['phrase', '短语'],
  ['proverb', '谚语'],
  ['numeral', '数词'],
  ['pronoun', '代词'],
  ['unknown', '其他'],
  ['ГЛАГОЛ', '动词'],
  ['ИНФИНИТИВ', '不定式'],
  ['НАРЕЧИЕ', '副词'],
  ['ПРИЛАГАТЕЛЬНОЕ', '形容词'],
  ['СУЩЕСТВИТЕЛЬНОЕ', '名词'],
]);

export function getPartOfSpeechLabel(code: string | undefined): string {
  return PART_OF_SPEECH_LABELS.get(code ?? '') ?? '未知词类';
}

const RELATION_LABELS = new Map([
  ['antonym', '反义词'],
  ['synonym', '同义词'],
  ['в_несов', '未完成体'],
  ['в_сов', '完成体'],
  ['без_ся', '非反身形式'],
  ['в_ся', '反身形式'],
  ['в_инфинитив', '对应动词'],
  ['в_прил', '派生形容词'],
  ['в_сущ', '派生名词'],
  ['cognate', '同源词'],
  ['prefix2adj', '派生形容词'],
  ['уменьш_ласк', '指小/爱称'],
  ['нейтрал', '中性原词'],
  ['weak_link', '相关词'],
]);
const ASPECT_RELATIONS = ['в_несов', 'в_сов'];
const ASPECT_LABELS = new Map([
  ['imperfective', '未完成体'],
  ['perfective', '完成体'],
]);

/** How another word is related, and what it is: "完成体 · 动词". */
export function formatGrammarRelationDisplay(
  relationType: string,
  targetPartOfSpeech?: string,
  targetAspect?: string,
): string {
  const aspect = ASPECT_RELATIONS.includes(relationType) ? ASPECT_LABELS.get(targetAspect ?? '') : undefined;
  const relation = aspect ?? RELATION_LABELS.get(relationType) ?? relationType;
  const isInfinitive = ['INFN', 'infinitive', 'ИНФИНИТИВ'].includes(targetPartOfSpeech ?? '');
  return `${relation} · ${isInfinitive ? '动词' : getPartOfSpeechLabel(targetPartOfSpeech)}`;
}

const TABLE_LABELS = new Map([
  ['sing', '单数'],
  ['plur', '复数'],
  ['masc', '阳性'],
  ['femn', '阴性'],
  ['neut', '中性'],
  ['anim', '有生'],
  ['inan', '无生'],
  ['nomn', '一格'],
  ['gent', '二格'],
  ['gen2', '第二属格'],
  ['datv', '三格'],
  ['accs', '四格'],
  ['ablt', '五格'],
  ['loct', '六格'],
  ['loc2', '第二前置格'],
  ['voct', '呼格'],
  ['форма', '形式'],
  ['инфинитив', '不定式'],
  ['наст. я', '现在 我'],
  ['наст. мы', '现在 我们'],
  ['наст. ты', '现在 你'],
  ['наст. вы', '现在 你们'],
  ['наст. он/она/оно', '现在 他/她/它'],
  ['наст. они', '现在 他们'],
  ['буд. я', '将来 我'],
  ['буд. мы', '将来 我们'],
  ['буд. ты', '将来 你'],
  ['буд. вы', '将来 你们'],
  ['буд. он/она/оно', '将来 他/她/它'],
  ['буд. они', '将来 他们'],
  ['прош. м.', '过去 阳性'],
  ['прош. ж.', '过去 阴性'],
  ['прош. ср.', '过去 中性'],
  ['прош. мн.', '过去 复数'],
  ['повел. ед.', '命令 单数'],
  ['повел. мн.', '命令 复数'],
  ['деепр. наст.', '副动词 现在'],
  ['деепр. прош.', '副动词 过去'],
]);

/** Found also within longer labels. Where two begin alike, the first counts. */
const ABBREVIATIONS = new Map([
  ['изъяв.', '陈述'],
  ['повел.', '命令'],
  ['наст.', '现在'],
  ['прош.', '过去'],
  ['буд.', '将来'],
  ['ед.', '单数'],
  ['мн.', '复数'],
  ['1 л.', '第一人称'],
  ['2 л.', '第二人称'],
  ['3 л.', '第三人称'],
  ['м.', '阳性'],
  ['ж.', '阴性'],
  ['ср.', '中性'],
]);
const ABBREVIATION = new RegExp(
  [...ABBREVIATIONS.keys()].map((text) => text.replaceAll('.', '\\.')).join('|'),
  'g',
);

/** The heading of a row or column in an inflection table: "sing|nomn" reads "单数 一格". */
export function formatGrammarTableLabel(label: string): string {
  const text = label.trim();
  const known = TABLE_LABELS.get(text);
  if (known) return known;

  if (text.includes('|')) {
    const parts = text
      .split('|')
      .map((part) => part.trim())
      .filter((part) => part && part !== 'none');
    const labels = parts.map((part) => TABLE_LABELS.get(part) ?? part);
    if (labels.length > 0 && labels.join('|') !== text) return labels.join(' ');
  }

  const spelledOut = text.replace(ABBREVIATION, (found) => ABBREVIATIONS.get(found) ?? found);
  return spelledOut === text ? label : spelledOut;
}
