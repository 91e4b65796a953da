import { cutRecognizedText, groupRecognizedText } from './recognizedWords';

const listWords = (text: string) =>
  cutRecognizedText(text).flatMap(({ text: word, query }) => (query ? [[word, query]] : []));

test.each([
  {
    text: 'Привет, мир 2024 ok',
    words: [
      ['Привет', 'Привет'],
      ['мир', 'мир'],
    ],
    because: 'only Russian is looked up',
  },
  { text: 'мо́ре', words: [['мо́ре', 'море']], because: 'a stress mark belongs to its word' },
  {
    text: 'Мой ёж',
    words: [
      ['Мой', 'Мой'],
      ['ёж', 'ёж'],
    ],
    because: 'й and ё are letters',
  },
  {
    text: 'кое-что об’єм по- русски',
    words: [
      ['кое-что', 'кое-что'],
      ['об’єм', 'об’єм'],
      ['по', 'по'],
      ['русски', 'русски'],
    ],
    because: 'a joiner joins two letters',
  },
])('$text: $because', ({ text, words }) => {
  expect(listWords(text)).toEqual(words);
  expect(
    cutRecognizedText(text)
      .map((token) => token.text)
      .join(''),
  ).toBe(text);
});

test('a word keeps its punctuation', () => {
  const groups = groupRecognizedText(' «Да», — сказал\nон. 12');
  expect(groups.map((group) => group.map(({ text }) => text))).toEqual([
    ['«', 'Да', '»,'],
    ['—'],
    ['сказал'],
    ['он', '.'],
    ['12'],
  ]);
});
