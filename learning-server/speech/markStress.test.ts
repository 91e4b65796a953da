import { markStress } from './markStress';

// Learners repeat what they hear.
test.each([
  { text: 'Уже поздно, а потом?', marked: 'Уже́ поздно, а пото́м?', because: 'the engine is wrong' },
  { text: 'У окна. Чистые окна.', marked: 'У окна́. Чистые о́кна.', because: 'a genitive is written so too' },
  { text: 'Три слова. Мои слова.', marked: 'Три сло́ва. Мои слова́.', because: 'numbers want the genitive' },
  { text: '«Нет дела»', marked: '«Нет де́ла»', because: 'quotation marks are silent' },
  { text: 'Он сел на моря́.', marked: 'Он сел на моря́.', because: 'marks in the text win' },
])('«$text» is spoken as «$marked»: $because', ({ text, marked }) => {
  expect(markStress(text)).toBe(marked);
});
