import type { VocabStudyItem } from '../vocabRecords';

/** Names of parts of speech, and what the server's analysis calls them. */
const LABELS_BY_CODE = new Map([
  ...['adjective', 'adjf', 'adjs'].map((code) => [code, '形容词'] as const),
  ...['adverb', 'advb'].map((code) => [code, '副词'] as const),
  ...['conjunction', 'conj'].map((code) => [code, '连词'] as const),
  ...['infinitive', 'infn', 'verb'].map((code) => [code, '动词'] as const),
  ...['interjection', 'intj'].map((code) => [code, '感叹词'] as const),
  ...['numeral', 'numr'].map((code) => [code, '数词'] as const),
  ...['particle', 'prcl'].map((code) => [code, '小品词'] as const),
  ...['preposition', 'prep'].map((code) => [code, '介词'] as const),
  ...['pronoun', 'npro'].map((code) => [code, '代词'] as const),
  ['noun', '名词'],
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
