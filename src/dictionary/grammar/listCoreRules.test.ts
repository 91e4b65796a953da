import { listCoreRules } from './listCoreRules';

test.each([
  { text: '1. 看词尾。\n2. 看词义。', rules: ['看词尾。', '看词义。'], because: 'lines lose their numbers' },
  { text: '看词尾。\r\n\r\n看词义。', rules: ['看词尾。', '看词义。'], because: 'lines need no numbers' },
  { text: '1、看词尾。2、看词义。', rules: ['看词尾。', '看词义。'], because: 'numbers part one line too' },
  {
    text: Array.from({ length: 11 }, (_, place) => `${place + 1}.第${place + 1}条`).join(' '),
    rules: Array.from({ length: 11 }, (_, place) => `第${place + 1}条`),
    because: 'a number of two digits stays whole',
  },
  { text: '约占 1.5 成。', rules: ['约占 1.5 成。'], because: 'a fraction is no rule number' },
  { text: ' 1. 看词尾。', rules: ['1. 看词尾。'], because: 'a single rule stays as it is' },
  { text: ' \r\n ', rules: [], because: 'blanks are no rule' },
])('$because', ({ text, rules }) => {
  expect(listCoreRules(text)).toEqual(rules);
});
