import { markStress } from './markStress';

// Learners repeat what they hear.
test.each([
  { text: 'Уже поздно, а потом?', marked: 'Уже́ поздно, а пото́м?', because: 'the engine is wrong' },
  { text: 'У окна. Чистые окна.', marked: 'У окна́. Чистые о́кна.', because: 'a genitive is written so too' },
  { text: 'Три слова. Мои слова.', marked: 'Три сло́ва. Мои слова́.', because: 'numbers want the genitive' },
  { text: '«Нет дела»', marked: '«Нет де́ла»', because: 'quotation marks are silent' },
  { text: 'Окна выходят в сад.', marked: 'О́кна выходят в сад.', because: 'something does it' },
  { text: 'Отсюда видно поезда.', marked: 'Отсюда видно поезда́.', because: 'something is seen' },
  { text: 'И дети, и профессора.', marked: 'И дети, и профессора́.', because: 'nothing has a genitive here' },
  { text: 'Все дома?', marked: 'Все до́ма?', because: 'houses are rarely meant' },
  { text: 'Иду с другом.', marked: 'Иду с дру́гом.', because: 'the other word would follow «в» or «о»' },
  { text: 'Я мою посуду.', marked: 'Я мо́ю посуду.', because: 'it is a verb' },
  { text: 'Вы выходите? Выходите!', marked: 'Вы выхо́дите? Выходи́те!', because: 'one asks, one orders' },
  { text: 'Учите слова!', marked: 'Учи́те слова́!', because: 'a clause that begins so is an order' },
  { text: 'Вы работаете, учитесь.', marked: 'Вы работаете, у́читесь.', because: 'the clause goes on' },
  { text: 'Если вы хотите, учитесь!', marked: 'Если вы хотите, учи́тесь!', because: 'a condition is over' },
  { text: 'Любите чай, кофе?', marked: 'Лю́бите чай, кофе?', because: 'the whole sentence asks' },
  { text: 'Не узнаю тебя.', marked: 'Не узнаю́ тебя.', because: 'who is seen is known already' },
  { text: 'В ручной клади.', marked: 'В ручной кла́ди.', because: 'it is luggage, no order' },
  { text: 'Паром идёт.', marked: 'Паро́м идёт.', because: 'steam goes nowhere' },
  { text: 'Первый полет.', marked: 'Первый полет.', because: 'a flight is often written without ё' },
  { text: 'Ест на лету.', marked: 'Ест на лету́.', because: 'summer is rarely meant' },
  { text: 'Ёж в саду и по саду.', marked: 'Ёж в саду́ и по са́ду.', because: 'two cases are written so' },
  { text: 'За городом тихо.', marked: 'За́ городом тихо.', because: 'the preposition has the stress' },
  { text: 'До смерти устал.', marked: 'До́ смерти устал.', because: 'nobody dies' },
  { text: 'Он сел на моря́.', marked: 'Он сел на моря́.', because: 'marks in the text win' },
])('«$text» is spoken as «$marked»: $because', ({ text, marked }) => {
  expect(markStress(text)).toBe(marked);
});
