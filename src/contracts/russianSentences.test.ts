/*
 * Each row lists the sentences that must come out, and the input is built from that same list, so
 * a wrong cut or a missed one shows.
 */
import { splitRussianNewsSentences } from '@/contracts';

test.each([
  { because: 'all marks', sentences: ['Привет.', 'Как дела?', 'Хорошо!'] },
  {
    because: 'abbreviations and decimal numbers go on',
    sentences: ['В 2024 г. Москва выросла.', 'Цена 3.5 рубля.'],
  },
  { because: 'initials belong to a name', sentences: ['А. С. Пушкин родился.', 'Он писал.'] },
  { because: 'marks in a row end once', sentences: ['Ну...', 'Да.', 'Нет?!'] },
  { because: 'quotation marks close first', sentences: ['Он сказал: «Привет.»', 'Она ушла.'] },
  { because: 'a sentence needs a blank after it', sentences: ['Привет!Как дела?'] },
  { because: 'a sentence begins with a capital', sentences: ['Это дом. он наш.'] },
  { because: 'the last one may be open', sentences: ['Он ушёл.', 'И всё'] },
])('$sentences: $because', ({ sentences }) => {
  // Line feeds and blanks around the sentences must vanish without shifting a cut.
  expect(splitRussianNewsSentences(` ${sentences.join('\n ')}\n`)).toEqual(sentences);
});
