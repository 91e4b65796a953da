import { resolveSheetHeight } from './sheetHeight';

const window = { windowHeight: 800, maxHeight: 800 };

test.each([
  { asked: { snapPoints: ['90%', 100] as const }, height: 720, isFilled: true },
  { asked: { snapPoints: ['150%'] as const }, height: 800, isFilled: true },
  { asked: { snapPoints: [-10] as const }, height: 0, isFilled: true },
  { asked: { frame: { height: '92%', maxHeight: 300 } as const }, height: 736, isFilled: true },
  { asked: { frame: { height: 'auto', maxHeight: 300 } as const }, height: 300, isFilled: true },
  { asked: { contentFill: true }, height: 704, isFilled: true },
  { asked: { snapPoints: [400] as const, contentFill: false }, height: 400, isFilled: false },
  { asked: {}, height: undefined, isFilled: false },
])('$asked stands $height high', ({ asked, height, isFilled }) => {
  expect(resolveSheetHeight({ ...window, ...asked })).toEqual({ height, isFilled });
});

test('a sheet never reaches under the status bar or the keyboard', () => {
  expect(resolveSheetHeight({ windowHeight: 800, maxHeight: 450, snapPoints: ['90%'] }).height).toBe(450);
});
