/*
 * Publishes one small exam and checks which texts solveQuestion matches to a solved question and
 * which it must leave unanswered.
 */
import { createExams } from '../exams/exams';
import { readSamplePictures } from './samplePictures';
import { solveQuestion } from './solveQuestion';

const exams = createExams();
exams.publish('三道题', {
  grammar: '? Я читаю ____.\n+ книгу\n- книга\n= 第四格。',
  translation: '【【【Он спит на окне.】】】\n? Переведите на китайский язык.\n= 它在窗台上睡觉。',
  word_formation: 'Мы ..... (1. познакомиться) вчера.\n1 познакомились\n= 过去时。',
});
const solve = (text: string) => solveQuestion(text, exams.listPapers());

// Labels, letter case and the look of the gap may differ from the published text: "A)", "1." and
// "____" or "…" all lead to the same answer. The last two questions are not in the exam published
// above.
test.each([
  ['Я читаю ____. A) книгу B) книга', '选 A：книгу'],
  ['я читаю …\n1. книгу\n2. книга', '选 A：книгу'],
  ['Он спит на окне. Переведите на китайский язык.', '它在窗台上睡觉。'],
  [
    'Выберите правильный вариант. Летом мы поедем ____ Байкал. А) в  Б) на  В) у  Г) из',
    '选 Б：Летом мы поедем на Байкал.',
  ],
  [
    readSamplePictures()
      .find(({ key }) => key === 'exam-question')!
      .lines.map(({ russian }) => russian)
      .join('\n'),
    expect.stringMatching(/^选 В/),
  ],
])('«%s» is known: %s', (text, answerSummary) => {
  expect(solve(text)).toMatchObject({ answerSummary, recognizedText: text });
});

// Near misses, where a partial or fuzzy match would give a wrong answer with confidence. Swapped
// options count as one, because the options are compared in their order.
test.each([
  ['Я читаю ____.', 'its options are missing'],
  ['Я читаю ____. A) книги B) книге', 'it has other options'],
  ['Я читаю ____. A) книга B) книгу', 'its options have changed places'],
  ['Я не читаю ____. A) книгу B) книга', 'it denies what was asked'],
  ['Я читаю ____. A) книгу B) книга\nЭто ____. A) книгу B) книга', 'there are two'],
  ['Переведите на китайский язык. Он поёт на окне.', 'it has another text'],
  ['Переведите на китайский язык.', 'it has no text'],
  ['познакомиться', 'it is no question'],
  ['Почему Маша грустит?', 'nobody has answered it'],
])('«%s» is not answered: %s', (text) => {
  // An empty array in toMatchObject matches only an empty array, so a single guessed item fails
  // the test.
  expect(solve(text)).toMatchObject({ questionType: 'unknown', answerItems: [], confidence: 0 });
});
