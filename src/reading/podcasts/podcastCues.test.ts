/*
 * Checks the functions that the subtitles rest on: cleaning and splitting text, finding and
 * retaining the spoken cue, telling seconds from milliseconds, choosing the rows to draw, finding
 * study words and ending a repetition. Two helpers build cues from times or from a text. Times and
 * scroll positions are passed in as plain numbers, so no player, clock or screen is needed.
 */
import type { PodcastSubtitleCue } from '../readingRecords';
import {
  cleanPodcastSubtitleText,
  findActivePodcastCue,
  getCurrentCueVocabulary,
  getPodcastSubtitleRenderWindow,
  isPodcastCueSegmentOver,
  normalizePodcastSubtitleCueTiming,
  preparePodcastDisplayCues,
  resolvePodcastCueSegmentEndMs,
  retainActivePodcastCue,
} from './podcastCues';

/** Cues from pairs of times. */
const at = (...times: [number, number][]): PodcastSubtitleCue[] =>
  times.map(([startMs, endMs], index) => ({ index, startMs, endMs, russianText: '' }));
/**
 * The text stands after the spread, so that it replaces the empty one from at().
 */
const say = (russianText: string): PodcastSubtitleCue => ({ ...at([0, 1000])[0]!, russianText });

// The 12 above a timing line goes as part of the subtitle file, while the 1999 at the end of a
// spoken line stays. A break within the text becomes a space, and tags go but leave their content.
test.each([
  { text: '1\r\n00:00:01,000 --> 00:00:03,500\r\n<i>Доброе утро!</i>', clean: 'Доброе утро!' },
  { text: '00:00:01.0-->00:00:03.5\nOK, идём', clean: 'OK, идём' },
  { text: '12\n00:00:01,000 --> 00:00:03,500', clean: '' },
  { text: 'В 1999\nгоду', clean: 'В 1999 году' },
  { text: null, clean: '' },
])('a line keeps its text and loses what the subtitle file added: “$clean”', ({ text, clean }) => {
  expect(cleanPodcastSubtitleText(text)).toBe(clean);
});

// Latin letters such as hello stay plain text, while a hyphen or an apostrophe inside a Russian
// word does not split it.
test.each([
  { line: 'hello мир', words: ['мир'] },
  { line: 'Из-за д’Артаньяна!', words: ['Из-за', 'д’Артаньяна'] },
  { line: '', words: [] },
])('the words of “$line” can be looked up, and nothing is lost between them', ({ line, words }) => {
  const [{ russianTokens = [] } = {}] = preparePodcastDisplayCues([say(line)]);
  expect(russianTokens.filter(({ kind }) => kind === 'word').map(({ text }) => text)).toEqual(words);
  // The row on the screen is drawn from the tokens alone, so a space or mark lost here would
  // vanish from the subtitle.
  expect(russianTokens.map(({ text }) => text).join('')).toBe(line);
});

const inTurn = at([0, 1000], [1000, 2000]);
const overlapping = at([0, 5000], [1000, 2000]);

// A start belongs to its cue and an end does not: 1000 is the second cue's, and 2000 is nobody's.
// Where cues overlap, the one that began last decides alone: at 3000 nothing is spoken, although
// cue 0 runs until 5000.
test.each([
  { cues: inTurn, timeMs: 999, active: 0 },
  { cues: inTurn, timeMs: 1000, active: 1 },
  { cues: inTurn, timeMs: 2000, active: undefined },
  { cues: inTurn, timeMs: -5, active: undefined },
  { cues: inTurn, timeMs: NaN, active: undefined },
  { cues: overlapping, timeMs: 1500, active: 1 },
  { cues: overlapping, timeMs: 3000, active: undefined },
  { cues: [], timeMs: 0, active: undefined },
])('at $timeMs ms of $cues.length cues, cue $active is spoken', ({ cues, timeMs, active }) => {
  expect(findActivePodcastCue(cues, timeMs)?.index).toBe(active);
});

// Identity matters here, not just equality: the playback sets its state while rendering whenever
// it gets a different object, so a fresh copy in a gap would make it render again and again.
test('the last cue stays through a gap, but not into another episode', () => {
  const [cue = null] = inTurn;
  const spoken = retainActivePodcastCue({ cue: null, sourceKey: 'a' }, 'a', cue);
  expect(spoken.cue).toBe(cue);
  expect(retainActivePodcastCue(spoken, 'a', null)).toBe(spoken);
  expect(retainActivePodcastCue(spoken, 'b', null)).toEqual({ cue: null, sourceKey: 'b' });
});

// An end of 10 counts as seconds at a length of 1000 but not at 999, so the edge lies at a
// hundredfold. That is not enough alone: an end of 50 in 60,000 passes it, yet a cue 50 units long
// stays in milliseconds. A length of NaN changes nothing.
test.each([
  { what: 'half an hour in seconds', cues: at([0, 3], [1787, 1790]), durationMs: 1_800_000, factor: 1000 },
  { what: 'half an hour in milliseconds', cues: at([0, 3000]), durationMs: 1_800_000, factor: 1 },
  { what: 'seconds that just reach the end', cues: at([0, 10]), durationMs: 1000, factor: 1000 },
  { what: 'milliseconds that are no seconds', cues: at([0, 10]), durationMs: 999, factor: 1 },
  { what: 'cues as short as milliseconds can be', cues: at([0, 50]), durationMs: 60_000, factor: 1 },
  { what: 'an episode without a length', cues: at([0, 3]), durationMs: NaN, factor: 1 },
  { what: 'no cues', cues: [], durationMs: 60_000, factor: 1 },
])('times of $what are multiplied by $factor', ({ cues, durationMs, factor }) => {
  const ends = normalizePodcastSubtitleCueTiming(cues, durationMs).map(({ endMs }) => endMs);
  expect(ends).toEqual(cues.map(({ endMs }) => endMs * factor));
});

// Rows are 112 high, the panel 440, with 4 spare rows on each side. At 6566 the first row in sight
// is 58 (58.6 rounded down) and the last 63 (62.6 rounded up), which gives 54 to 67. An active cue
// far from the view is drawn with its own neighbours only; a near one stretches the range, so 10
// gives 0 to 14.
test.each([
  { because: 'the list is at its top', cueCount: 100, scrollY: 0, active: null, drawn: [0, 8] },
  { because: 'the active cue is far away', cueCount: 100, scrollY: 0, active: 60, drawn: [56, 64] },
  { because: 'the list has followed it', cueCount: 100, scrollY: 6566, active: 60, drawn: [54, 67] },
  { because: 'the active cue is near', cueCount: 100, scrollY: 0, active: 10, drawn: [0, 14] },
  { because: 'there are few', cueCount: 3, scrollY: 0, active: 2, drawn: [0, 2] },
  { because: 'there are none', cueCount: 0, scrollY: 0, active: null, drawn: [0, -1] },
])('cues $drawn are drawn when $because', ({ cueCount, scrollY, active, drawn }) => {
  const { startIndex, endIndex, topSpacerHeight, bottomSpacerHeight } = getPodcastSubtitleRenderWindow({
    ...{ cueCount, scrollY, activeCuePosition: active },
    ...{ estimatedCueHeight: 112, overscan: 4, panelHeight: 440 },
  });
  expect([startIndex, endIndex]).toEqual(drawn);
  // Spacers and drawn rows must add up to the full list, or the scroll range would change with the
  // window. For 56 to 64 of 100, nine rows take 1008 and the spacers share the other 10,192. With
  // no cues, 0 to -1 counts as zero rows.
  expect(topSpacerHeight + (endIndex - startIndex + 1) * 112 + bottomSpacerHeight).toBe(cueCount * 112);
});

// The word за stands in the line only within Из-за, so it is not found. Ёлка matches елка despite
// the capital and the ё, and comes before дома because the line, not the list, sets the order.
test('study words are found whatever their letters, in the order of the line, and never within a word', () => {
  const items = ['дома', 'за', 'Ёлка'].map((word) => ({ id: word, word }));
  const found = getCurrentCueVocabulary(say('Из-за дождя елка стоит дома.'), items);
  expect(found.map(({ word }) => word)).toEqual(['Ёлка', 'дома']);
});

// The next cue's start cuts an overlapping one, unless too little would be left: 1000 to 1250 is
// only 250 ms, so the cue keeps its own end of 1400, while a cut at 3500 leaves 2500 ms and
// stands. A pause is not played: the end stays 3000, not 3500.
test.each([
  { because: 'it is cut too early', cues: at([1000, 1250], [1400, 2000]), endMs: 1400 },
  { because: 'the next one begins sooner', cues: at([1000, 4000], [3500, 5000]), endMs: 3500 },
  { because: 'a pause follows', cues: at([1000, 3000], [3500, 5000]), endMs: 3000 },
  { because: 'it is the last', cues: at([1000, 1200]), endMs: 1200 },
])('a cue repeated alone ends at $endMs when $because', ({ cues, endMs }) => {
  expect(resolvePodcastCueSegmentEndMs(cues[0]!, cues)).toBe(endMs);
});

// The end counts 80 ms early, so 3919 plays on and 3920 stops. At 4301, more than 300 ms past the
// end, the position is taken as the learner's own move. At 3950 only 200 ms have passed since the
// request, so the position may still be the one from before the jump.
test.each([
  { timeMs: 3950, afterMs: 200, isOver: false, because: 'the player has not been there yet' },
  { timeMs: 3919, afterMs: 2000, isOver: false, because: 'there is more to hear' },
  { timeMs: 3920, afterMs: 2000, isOver: true, because: 'stopping takes a moment' },
  { timeMs: 4301, afterMs: 2000, isOver: false, because: 'the learner has gone on' },
])('at $timeMs of 1000 to 4000 the repetition is over: $isOver, since $because', (given) => {
  // The request is made at 0, so afterMs, passed as the present time, is also the time that has
  // gone by since.
  const segment = { startMs: 1000, endMs: 4000, requestedAtMs: 0 };
  expect(isPodcastCueSegmentOver(segment, given.timeMs, given.afterMs)).toBe(given.isOver);
});
