import type { BeginnerPhonicsItem } from '../beginnerVillageRecords';
import {
  buildPhonicsPlaybackUnits,
  createPhonicsAutoplayPlan,
  createPhonicsPlaybackPlan,
  type PhonicsPlaybackPlan,
  type PhonicsPlaybackRequest,
} from './phonicsPlayback';

const row: BeginnerPhonicsItem = {
  id: 'm',
  letterText: 'М',
  phoneticText: '[m]',
  consonantVowelUnits: ['ма', 'мо'],
  vowelConsonantUnits: [],
  contrastUnits: ['ма–мя', '', 'мы–ми'],
  exampleWords: ['мир'],
  audio: { 'consonantVowel:0': '/0', 'contrast:0': '/1', 'example:0': '/2', 'consonantVowel:1': '/3' },
};
const units = buildPhonicsPlaybackUnits(row);
const listFields = (plan?: PhonicsPlaybackPlan) => plan?.units.map(({ field }) => field);

test('a row is read line by line across its columns', () => {
  expect(units.map(({ field }) => field)).toEqual([
    'consonantVowel:0',
    'contrast:0',
    'example:0',
    'consonantVowel:1',
    'contrast:2',
  ]);
});

test.each<{ request: PhonicsPlaybackRequest; fields?: string[]; because: string }>([
  {
    request: { type: 'sequence', highlightedTrackId: 'phonics:m:example:0' },
    fields: ['example:0', 'consonantVowel:1'],
    because: 'what has no recording is left out',
  },
  {
    request: { type: 'sequence', highlightedTrackId: 'phonics:other:example:0' },
    fields: ['consonantVowel:0', 'contrast:0', 'example:0', 'consonantVowel:1'],
    because: 'another row is highlighted',
  },
  { request: { type: 'single', trackId: 'phonics:m:contrast:0' }, fields: ['contrast:0'], because: 'tapped' },
  { request: { type: 'single', trackId: 'phonics:m:contrast:2' }, because: 'it has no recording' },
])('$request plays $fields: $because', ({ request, fields }) => {
  expect(listFields(createPhonicsPlaybackPlan(units, request))).toEqual(fields);
});

test('the table begins by itself with the first row that can be heard', () => {
  const silent = buildPhonicsPlaybackUnits({ ...row, id: 'silent', audio: {} });
  expect(createPhonicsAutoplayPlan([[], silent, units])?.units[0]?.trackId).toBe(
    'phonics:m:consonantVowel:0',
  );
  expect(createPhonicsAutoplayPlan([silent])).toBeUndefined();
});
