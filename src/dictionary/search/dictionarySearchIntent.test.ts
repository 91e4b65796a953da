import { classifyDictionarySearchIntent } from './dictionarySearchIntent';

test.each([
  { text: ' \u3000', kind: 'empty' },
  { text: 'книга', kind: 'russianWord' },
  { text: 'книга ', kind: 'russianWord' },
  { text: 'Ёлка', kind: 'russianWord' },
  { text: 'по-русски', kind: 'russianWord' },
  { text: 'кот, собака', kind: 'russianWord' },
  { text: '2 кота', kind: 'russianWord' },
  { text: 'в конце концов', kind: 'russianPhrase' },
  { text: 'по-русски говорю', kind: 'russianPhrase' },
  { text: '  кот + пёс', kind: 'russianPhrase' },
  { text: '你好，2024', kind: 'chinese' },
  { text: '你好+', kind: 'unsupported' },
  { text: 'hello', kind: 'unsupported' },
  { text: 'кот cat', kind: 'unsupported' },
  { text: 'кот猫', kind: 'unsupported' },
  { text: 'кіт', kind: 'unsupported' },
  { text: '2024', kind: 'unsupported' },
])('«$text» is $kind', ({ text, kind }) => {
  expect(classifyDictionarySearchIntent(text).kind).toBe(kind);
});

test.each([
  { text: '\u200Bкни\u00ADга', query: 'книга', because: 'copied texts bring signs that nobody sees' },
  { text: 'молоко́', query: 'молоко', because: 'textbooks and our own pages show where the stress is' },
  { text: '你好。', query: '你好', because: 'speech input ends with a full stop' },
  { text: 'Спасибо.', query: 'Спасибо', because: 'speech input writes it after a Russian word too' },
  { text: '— Привет!', query: 'Привет', because: 'so it stands in conversations' },
  { text: '-то', query: '-то', because: 'it has an entry of its own' },
  { text: 'и т. д.', query: 'и т. д.', because: 'some Russian entries end with one' },
])('«$text» is looked up as «$query»: $because', ({ text, query }) => {
  expect(classifyDictionarySearchIntent(text).query).toBe(query);
});
