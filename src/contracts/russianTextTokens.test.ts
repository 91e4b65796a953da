/*
 * Checks both tokenizers, which differ in whether a stress mark splits a word. Latin letters count
 * as text, and an empty string still gives one token.
 */
import { tokenizeRussianText, tokenizeStressedRussianText } from './russianTextTokens';

test.each([
  { text: 'Привет, мир!', tokens: ['[Привет]', ', ', '[мир]', '!'] },
  { text: "д'Артаньян из-за кто-", tokens: ["[д'Артаньян]", ' ', '[из-за]', ' ', '[кто]', '-'] },
  { text: 'моло́ко', tokens: ['[моло]', '\u0301', '[ко]'] },
  { text: 'Hello', tokens: ['Hello'] },
  { text: '', tokens: [''] },
])('«$text» has the tokens $tokens', ({ text, tokens }) => {
  expect(tokenizeRussianText(text).map(showToken)).toEqual(tokens);
});

test('a word keeps its stress marks where it can be tapped', () => {
  expect(tokenizeStressedRussianText('Окно́ — из-за́ молока́.').map(showToken)).toEqual([
    '[Окно́]',
    ' — ',
    '[из-за́]',
    ' ',
    '[молока́]',
    '.',
  ]);
});

/**
 * Brackets mark words, so a token of the wrong kind fails even when its text is right.
 */
function showToken({ kind, text }: ReturnType<typeof tokenizeRussianText>[number]) {
  return kind === 'word' ? `[${text}]` : text;
}
