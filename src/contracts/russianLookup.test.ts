/*
 * Pins down which plain forms a dictionary headword yields, from stress marks and bracketed notes
 * to headwords with no Russian in them.
 */
import { extractRussianLookupTokens, firstRussianLookupToken } from '@/contracts';

test.each([
  { headword: 'идти́ (пойти́)', tokens: ['идти', 'пойти'] },
  { headword: 'говорить(ся)', tokens: ['говорить'] },
  { headword: '[разг.] болтать', tokens: ['болтать'] },
  {
    headword: '【口】болтать (сов. поболтать) / трепаться',
    tokens: ['болтать', 'трепаться', 'сов', 'поболтать'],
  },
  { headword: 'кто-л., что-л.', tokens: ['кто-л', 'что-л'] },
  { headword: 'Ёлка; ёлочка、 ЕЛКА', tokens: ['елка', 'елочка'] },
  { headword: '(дом)(сад)', tokens: ['дом'] },
  { headword: '房子 house (casa)', tokens: [] },
])('$headword is looked up as $tokens', ({ headword, tokens }) => {
  // Order counts: words outside parentheses come before the alternatives, and «ЕЛКА» adds nothing
  // after «Ёлка».
  expect(extractRussianLookupTokens(headword)).toEqual(tokens);
});

test('a headword without Russian is looked up as it stands', () => {
  expect(firstRussianLookupToken(' T恤 ')).toBe('t恤');
});
