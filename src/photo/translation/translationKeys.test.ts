import { createTranslationKeys, fingerprintString } from './translationKeys';

test('a request keeps its key until thirty others have come', () => {
  const keys = createTranslationKeys();
  const getKey = (text: string) => keys.getOrCreate('text', text);

  const first = getKey('0');
  expect(first).toMatch(/^text-\d+-[\da-z]+$/);
  for (let place = 1; place < 30; place += 1) getKey(String(place));
  expect(getKey('0')).toBe(first);
  getKey('30');
  expect(getKey('0')).not.toBe(first);
});

test('long texts are told apart by their beginning, middle and end', () => {
  expect(fingerprintString('abc')).toBe('3:777619717');
  const text = 'a'.repeat(1_000);
  const change = (place: number) => `${text.slice(0, place)}b${text.slice(place + 1)}`;
  const fingerprints = [text, change(0), change(500), change(999)].map(fingerprintString);
  expect(new Set(fingerprints).size).toBe(4);
});
