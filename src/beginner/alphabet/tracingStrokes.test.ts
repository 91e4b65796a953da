import { beginStrokes, extendLine, extendStrokes, mapTouch, type TracingPoint } from './tracingStrokes';

test.each([
  { moves: [[1.9, 0]], added: 0, because: 'it trembles' },
  {
    moves: [
      [1.2, 0],
      [2, 0],
    ],
    added: 1,
    because: 'a slow finger gets on',
  },
  { moves: [[10, 0]], added: 3, because: 'a quick one leaves no corners' },
] as { moves: TracingPoint[]; added: number; because: string }[])(
  'moves to $moves add $added points: $because',
  ({ moves, added }) => {
    const stroke = moves.reduce(extendLine, [[0, 0]]);
    expect(stroke).toHaveLength(1 + added);
    if (added > 0) expect(stroke.at(-1)).toEqual(moves.at(-1));
  },
);

test('beside the pad, the finger draws along its edge', () => {
  expect(mapTouch(400, 64, 128)).toEqual([256, 128]);
  expect(mapTouch(-5, 500, 128)).toEqual([0, 256]);
});

test('a thumb that holds the phone leaves a dot, and the finger beside it draws', () => {
  const thumb = { id: 0, x: 4, y: 200 };
  const held = beginStrokes([], [thumb], 256);
  const begun = beginStrokes(held, [{ id: 1, x: 100, y: 100 }], 256);
  const drawn = extendStrokes(begun, [thumb, { id: 1, x: 103, y: 100 }], 256);
  expect(drawn.map(({ points }) => points)).toEqual([
    [[4, 200]],
    [
      [100, 100],
      [103, 100],
    ],
  ]);
});
