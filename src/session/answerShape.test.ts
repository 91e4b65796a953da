import { type AnswerShape, inPlace, optional, orElse, orEmpty, parseAnswer } from './answerShape';

type Tea = {
  id: string;
  name: string;
  kinds: string[];
  size: 'small' | 'large';
  price?: number;
  maker?: { name: string };
  timetable: string[];
};

const TEA: AnswerShape<Tea> = {
  id: '',
  name: orEmpty(''),
  kinds: orEmpty(['']),
  size: orElse('small'),
  maker: optional({ name: '' }),
  timetable: inPlace(''),
};
const MENU: AnswerShape<{ teas: Tea[] }> = { teas: [TEA] };

const LEAST = { id: '1', name: '', kinds: [], size: 'small', timetable: [] };

test.each([
  { sent: { id: '1' }, read: LEAST, because: 'what is left out is empty' },
  {
    sent: { id: '1', name: null, kinds: null, size: null, price: null, maker: null, timetable: null },
    read: LEAST,
    because: 'null is left out',
  },
  { sent: { id: '1', maker: {}, kinds: 'green' }, read: LEAST, because: 'so is what has another form' },
  {
    sent: { id: '1', kinds: ['green', null, 5, 'black'], timetable: ['10:00', null, '12:00'] },
    read: { ...LEAST, kinds: ['green', 'black'], timetable: ['10:00', '', '12:00'] },
    because: 'a broken entry takes no others along, and moves none where places count',
  },
  {
    sent: { id: '1', leaf: { origin: null, month: 5 } },
    read: { ...LEAST, leaf: { month: 5 } },
    because: 'the server may add what nobody knows yet',
  },
])('$because', ({ sent, read }) => {
  const answer = parseAnswer(JSON.stringify({ teas: [{ name: 'no id' }, null, sent] }), MENU);
  expect(answer).toStrictEqual({ teas: [read] });
});

test.each(['', '[]', '{}', '{"teas":null}', '{"teas":[null]}', '{"teas":[{"name":"no id"}]}'])(
  '%j is no menu: nobody may call it an empty one',
  (text) => expect(parseAnswer(text, MENU)).toBeUndefined(),
);
