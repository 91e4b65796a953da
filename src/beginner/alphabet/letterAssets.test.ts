import { findRussianCapital } from './letterAssets';

test.each([
  { uppercaseText: 'Ё', displayText: 'Ё ё', capital: 'Ё' },
  { uppercaseText: 'Е\u0308', displayText: '', capital: 'Ё' },
  { uppercaseText: 'И\u0306', displayText: '', capital: 'Й' },
  { displayText: 'я', capital: 'Я' },
  { uppercaseText: 'ж', displayText: 'Я', capital: 'Ж' },
  { uppercaseText: 'A', displayText: 'B', capital: undefined },
])('$uppercaseText, shown as «$displayText», is $capital', ({ capital, ...letter }) => {
  expect(findRussianCapital(letter)).toBe(capital);
});
