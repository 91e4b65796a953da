import * as v from 'valibot';
import {
  listOf,
  listOrEmpty,
  maybe,
  numberOrZero,
  parseAnswer,
  recordOrEmpty,
  textOrEmpty,
  textsByName,
  textsInPlace,
} from './answers';

type Tea = v.InferOutput<typeof Tea>;
const Tea = v.object({
  id: v.string(),
  name: textOrEmpty,
  kinds: listOrEmpty(v.string()),
  size: v.fallback(v.picklist(['small', 'large']), 'small'),
  price: maybe(v.number()),
  maker: maybe(v.object({ name: v.string() })),
  timetable: textsInPlace,
  labels: textsByName,
  stock: recordOrEmpty(v.object({ cups: numberOrZero })),
});
const Menu = v.object({ teas: listOf(Tea) });

const LEAST: Tea = {
  id: '1',
  name: '',
  kinds: [],
  size: 'small',
  timetable: [],
  labels: {},
  stock: { cups: 0 },
};
const nameAll = (value: unknown) => Object.fromEntries(Object.keys(Tea.entries).map((name) => [name, value]));

test.each([
  { sent: { id: '1' }, read: LEAST, because: 'what is left out is empty' },
  { sent: { ...nameAll(null), id: '1' }, read: LEAST, because: 'null is left out' },
  {
    sent: { ...nameAll({ yuan: 5 }), id: '1', labels: 5 },
    read: LEAST,
    because: 'so is what has another form',
  },
  {
    sent: {
      id: '1',
      kinds: ['green', null, 5, 'black'],
      timetable: ['10:00', null, '12:00'],
      labels: { a: 'b', c: 5 },
    },
    read: { ...LEAST, kinds: ['green', 'black'], timetable: ['10:00', '', '12:00'], labels: { a: 'b' } },
    because: 'a broken entry takes no others along, and moves none where places count',
  },
])('$because', ({ sent, read }) => {
  expect(parseAnswer(JSON.stringify({ teas: [{ name: 'no id' }, null, sent] }), Menu)).toEqual({
    teas: [read],
  });
});

test.each(['', '[]', '{}', '{"teas":null}', '{"teas":[null]}', '{"teas":[{"name":"no id"}]}'])(
  '%j is no menu: nobody may call it an empty one',
  (text) => expect(parseAnswer(text, Menu)).toBeUndefined(),
);
