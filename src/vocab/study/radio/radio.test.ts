/*
 * Checks the radio's rules and its playing loop without a player, a screen or storage. Lessons are
 * written as short strings, which buildLesson turns into playlists, so that a table row shows at a
 * glance who has learned what. The tests of the sequence hand in handlers that write each step
 * into one list and can abort from within a step. The order of that list is what they compare.
 */
import type { VocabStudyItem } from '../../vocabRecords';
import {
  cleanRadioDefinitionText,
  getNextRadioIndex,
  getRadioPlaybackCompletionAction,
  getRadioStudyState,
  normalizeRadioSettings,
  resolveRadioInitialIndex,
} from './radioRules';
import { createRadioSegmentCompletionGate, playRadioTrackSequence } from './radioSequence';

// Each field falls back on its own: a count of 4 isn't offered and becomes 1, while the rate of
// 1.5 beside it stays. Comparison is strict, so the text '1.5' isn't a rate. Unknown fields such
// as volume are dropped, and a bare string has none of the fields, which gives the defaults
// throughout.
test.each([
  { stored: undefined, settings: { playbackMode: 'sequence', playbackRate: 1, repeatCount: 1 } },
  {
    stored: { playbackMode: 'loopCurrent', playbackRate: 1.5, repeatCount: 4, volume: 3 },
    settings: { playbackMode: 'loopCurrent', playbackRate: 1.5, repeatCount: 1 },
  },
  {
    stored: { playbackMode: 'shuffle', playbackRate: '1.5', repeatCount: 5 },
    settings: { playbackMode: 'sequence', playbackRate: 1, repeatCount: 5 },
  },
  { stored: 'text', settings: { playbackMode: 'sequence', playbackRate: 1, repeatCount: 1 } },
])('stored settings $stored', ({ stored, settings }) => {
  expect(normalizeRadioSettings(stored)).toEqual(settings);
});

/** "Aba": three words, of which the one with a capital letter is learned. */
const buildLesson = (letters: string) =>
  [...letters].map((letter) => {
    // The id is the same whether or not the word is learned; only a capital differs from it. "Abc"
    // gives the ids a, b and c, with a learned.
    const id = letter.toLowerCase();
    // Only the fields that the tested rules read are filled in. The cast hides the rest, so a rule
    // that begins to read another field finds undefined here.
    return { collectionItemId: id, learned: letter !== id } as VocabStudyItem;
  });

// With nothing left to learn, findIndex answers -1, which is raised to 0. An empty lesson takes
// the same way, so a start of 0 doesn't promise that there is a word.
test.each([
  { lesson: 'Abc', start: 1, because: 'it is the first to learn' },
  { lesson: 'ABC', start: 0, because: 'who has learned all begins anew' },
  { lesson: '', start: 0, because: 'there is no other' },
])('$lesson begins at $start: $because', ({ lesson, start }) => {
  expect(resolveRadioInitialIndex(buildLesson(lesson))).toBe(start);
});

// An index is clamped before the word is looked up: -1 becomes 0, and 3 of three words becomes 2,
// shown as position 3 but completed. "ABC" is completed at any index, since all is learned. For an
// empty lesson the clamp gives -1, where no word is found.
test.each([
  { lesson: 'abc', index: -1, state: { kind: 'active', currentPosition: 1 } },
  { lesson: 'Abc', index: 0, state: { kind: 'active', currentPosition: 1, total: 3 } },
  { lesson: 'abc', index: 3, state: { kind: 'completed', currentPosition: 3 } },
  { lesson: 'ABC', index: 1, state: { kind: 'completed', currentPosition: 2 } },
  { lesson: '', index: 0, state: { kind: 'empty' } },
])('at $index of $lesson', ({ lesson, index, state }) => {
  // Compares only the fields a row names, so the word itself and currentIndex are left unchecked.
  expect(getRadioStudyState(buildLesson(lesson), index)).toMatchObject(state);
});

test('past the last word comes the end, and no more', () => {
  const playlist = buildLesson('abc');
  // From 2 the next index is 3, the playlist's length, which stands for the end. From there it
  // stays 3, as the smaller of 4 and 3.
  expect([1, 2, 3].map((index) => getNextRadioIndex(playlist, index))).toEqual([2, 3, 3]);
});

// Pass 3 of 2 can come about when the learner lowers the count while a word plays; it must lead
// on, not repeat. Looping is decided before the count is looked at, and begins again at pass 1.
test.each([
  { pass: 1, repeatCount: 1, playbackMode: 'sequence', action: ['advance', 1] },
  { pass: 1, repeatCount: 3, playbackMode: 'sequence', action: ['repeat', 2] },
  { pass: 3, repeatCount: 3, playbackMode: 'sequence', action: ['advance', 1] },
  { pass: 3, repeatCount: 2, playbackMode: 'sequence', action: ['advance', 1] },
  { pass: 3, repeatCount: 1, playbackMode: 'loopCurrent', action: ['loopCurrent', 1] },
] as const)(
  'after pass $pass of $repeatCount in mode $playbackMode: $action',
  ({ pass, action, ...settings }) => {
    const { kind, nextRepeatIndex } = getRadioPlaybackCompletionAction(pass, settings);
    expect([kind, nextRepeatIndex]).toEqual(action);
  },
);

// Only one tag at the very start is taken off, so the second of two stays. A tag holds at most six
// characters; the seven in the third row make it part of the meaning. What is blank after trimming
// becomes null.
test.each([
  { text: '【名】  房子', cleaned: '房子' },
  { text: '［阳］［复］ 房子；  家', cleaned: '［复］ 房子； 家' },
  { text: '[只用于复数形式] 钱', cleaned: '[只用于复数形式] 钱' },
  { text: ' ', cleaned: null },
])('the meaning «$text» is shown as «$cleaned»', ({ text, cleaned }) => {
  expect(cleanRadioDefinitionText(text)).toBe(cleaned);
});

test('a segment is over only after it has sounded', () => {
  // The gate remembers whether it has seen sound, so the three reports below depend on their
  // order.
  const isOver = createRadioSegmentCompletionGate();
  expect(isOver({ playing: false, didJustFinish: true })).toBe(false);
  expect(isOver({ playing: true, didJustFinish: false })).toBe(false);
  // The same report as the first, answered differently because playing was seen in between.
  expect(isOver({ playing: false, didJustFinish: true })).toBe(true);
});

describe('a word of two segments', () => {
  const track = [
    { id: 'word', title: 'дом' },
    { id: 'meaning', title: '释义' },
  ];

  /** Notes what happens; `stopAt` names the step at which the learner presses a button. */
  async function playTrack(stopAt?: string) {
    // Made for each run, so that an abort in one test can't reach the next.
    const stopping = new AbortController();
    const steps: string[] = [];
    const note = (step: string) => {
      steps.push(step);
      // The step is noted before the abort, so the step that stops the run is itself in the list.
      if (step === stopAt) stopping.abort();
    };
    const isOver = await playRadioTrackSequence(track, {
      signal: stopping.signal,
      onStatusChange: note,
      // The address is built from the id, which lets the steps show that each segment is played
      // from its own file.
      waitUntilReady: async ({ id }) => `file:${id}`,
      // Notes its step as soon as it is called, before the sequence reports 'playing', and ends at
      // once.
      playPreparedSegment: async ({ title }, uri) => note(`${uri} ${title}`),
    });
    return { isOver, steps };
  }

  test('is played through in order', async () => {
    expect(await playTrack()).toEqual({
      isOver: true,
      steps: ['loading', 'file:word дом', 'playing', 'loading', 'file:meaning 释义', 'playing'],
    });
  });

  // An abort during 'loading' is noticed after the wait, before anything is played. One during the
  // playing call still lets 'playing' be reported, as the sequence looks at the signal again only
  // before the next segment.
  test.each([
    { stopAt: 'loading', steps: ['loading'] },
    { stopAt: 'file:word дом', steps: ['loading', 'file:word дом', 'playing'] },
  ])('is left without a word more after $stopAt', async ({ stopAt, steps }) => {
    expect(await playTrack(stopAt)).toEqual({ isOver: false, steps });
  });
});
