import { formatChineseDefinition } from './formatChineseDefinition';

test.each([
  // Nothing to clean
  { text: ' book ', shown: ' book ' },
  { text: ' 书 ', shown: '书' },
  { text: '看，听；说', shown: '看，听；说' },
  // Remarks in Chinese stay, grammar and pinyin go
  { text: '(口) 说话', shown: '(口)说话' },
  { text: '打 (кого-что)', shown: '打' },
  { text: '妈妈 (māma)', shown: '妈妈' },
  { text: '妈妈 māma', shown: '妈妈' },
  { text: '妈妈 [ma1 ma]', shown: '妈妈' },
  { text: '妈妈 [ma12]', shown: '妈妈[ma12]' },
  { text: '书 (n.)', shown: '书(n.)' },
  { text: '书 (e.g.)', shown: '书(e.g.)' },
  { text: '书 (a)', shown: '书' },
  { text: '〈书〉 死；<b>亡</b>', shown: '〈书〉死；亡' },
  { text: '中国 zhōngguó, 中华 zhōnghuá; 国家', shown: '中国, 中华; 国家' },
  { text: '说 shuō (что) 谈 tán', shown: '说谈' },
  // Numbering goes, numbers stay
  { text: '1. 书；本子', shown: '书；本子' },
  { text: '一、书', shown: '书' },
  { text: '①书；②本子', shown: '书；本子' },
  { text: '加一半；1.5倍', shown: '加一半；1.5倍' },
  { text: 'II 书', shown: '书' },
  // Latin letters that are part of a Chinese word
  { text: '测量pH值', shown: '测量pH值' },
  { text: '检测DNA的', shown: '检测DNA的' },
  { text: 'DNA检测', shown: '检测' },
  // Punctuation
  { text: '书 本', shown: '书本' },
  { text: '书,, 本 ;', shown: '书, 本' },
  { text: '等等 ... ...', shown: '等等...' },
  { text: '书.', shown: '书' },
  { text: '书。', shown: '书。' },
])('«$text» reads «$shown»', ({ text, shown }) => {
  expect(formatChineseDefinition(text)).toBe(shown);
});

test('a long foreign word ends, however many ways there are to split it into syllables', () => {
  const word = `(${'an'.repeat(100)}xx)`;
  expect(formatChineseDefinition(`书 ${word}`)).toBe(`书${word}`);
});
