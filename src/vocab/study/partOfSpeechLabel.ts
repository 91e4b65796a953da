import type { VocabStudyItem } from '../vocabRecords';

const LABELS_BY_CODE = new Map([
  ['adjective', '形容词'],
  ['adverb', '副词'],
  ['conjunction', '连词'],
  ['interjection', '感叹词'],
  ['noun', '名词'],
  ['numeral', '数词'],
  ['particle', '小品词'],
  ['preposition', '介词'],
  ['pronoun', '代词'],
  ['verb', '动词'],
]);

/** As textbooks abbreviate them before a meaning: "[阳] 房子". */
const LABELS_BY_ABBREVIATION = new Map([
  ...['中', '名', '复', '阳', '阴'].map((mark) => [mark, '名词'] as const),
  ...['介', '前'].map((mark) => [mark, '介词'] as const),
  ...['动', '完', '未', '未完'].map((mark) => [mark, '动词'] as const),
  ...['小品', '小品词'].map((mark) => [mark, '小品词'] as const),
  ['代', '代词'],
  ['副', '副词'],
  ['形', '形容词'],
  ['感', '感叹词'],
  ['数', '数词'],
  ['连', '连词'],
]);
const LEADING_ABBREVIATION = /^[［[]\s*([^\s［\][］]{1,6})\s*[］\]]/;

/** These say nothing about a word. */
const EMPTY_LABELS = ['词', '单词'];

/** The part of speech in Chinese, from whatever the source tells of it. */
export function findPartOfSpeechLabel({
  partOfSpeechLabel,
  partOfSpeech,
  definitionPreview,
}: Pick<VocabStudyItem, 'partOfSpeechLabel' | 'partOfSpeech' | 'definitionPreview'>): string | undefined {
  const code = partOfSpeech?.trim() ?? '';
  const [, abbreviation = ''] = LEADING_ABBREVIATION.exec(definitionPreview?.trim() ?? '') ?? [];
  return [
    partOfSpeechLabel?.trim(),
    LABELS_BY_CODE.get(code.toLowerCase()) ?? code,
    LABELS_BY_ABBREVIATION.get(abbreviation),
  ].find((label) => label && !EMPTY_LABELS.includes(label));
}
