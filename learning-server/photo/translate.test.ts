/*
 * Checks that translate returns a known translation where there is one, and otherwise a
 * word-by-word gloss under a notice, in both directions.
 */
import { createDictionaryWords } from '../dictionary/words';
import { translate } from './translate';

/**
 * Repeats the constant of translate.ts, which is not exported, so both must change together. Its
 * brackets are full-width and mean nothing in a pattern, so it can be used inside stringMatching.
 */
const NOTICE = '（没有现成译文，以下是逐词对照）\n';

test.each([
  { from: 'ru', text: 'Как твои дела?', expected: '你最近怎么样？' },
  { from: 'zh', text: '你最近怎么样', expected: 'Как твои дела?' },
  { from: 'ru', text: 'Книга', expected: expect.stringMatching(/^书/) },
  { from: 'ru', text: 'Мама читает бзик.', expected: `${NOTICE}Мама（妈妈） читает（读） бзик.` },
  {
    from: 'zh',
    text: '我喜欢这部电影。',
    expected: expect.stringMatching(`^${NOTICE}我（я） .*电影（фильм）。$`),
  },
  {
    from: 'ru',
    text: 'Привет! Мама читает. Спасибо!',
    expected: `你好！\n${NOTICE}Мама（妈妈） читает（读）.\n谢谢！`,
  },
  { from: 'ru', text: '12:30', expected: '12:30' },
] as const)(
  '«$text» is translated, or shown word by word under a notice',
  async ({ from, text, expected }) => {
    expect(await translate(createDictionaryWords(), text, from)).toEqual(expected);
  },
);
