/*
 * Checks the two route builders as pure functions, comparing pathname and string parameters. The
 * first test covers the list of lessons, one lesson and an unusable mode; the table then steps
 * from one lesson to the next, each row changing FIRST in one or two fields.
 */
import { getNextVocabStudyRoute, getVocabStudyRoute } from './studyRoutes';

test('the way to the lessons carries the source, the way into a lesson its place', () => {
  expect(getVocabStudyRoute('radio', 'starter', { releaseId: '' })).toEqual({
    pathname: '/vocab-study-groups',
    params: { collectionId: 'starter', mode: 'radio' },
  });
  // The start 0 must survive as '0', while the null cursor must vanish from the parameters:
  // emptiness is judged on the text, not on truthiness.
  const lesson = { target: 'mode', groupIndex: 1, groupSize: 20, groupStart: 0, sourceCursor: null } as const;
  expect(getVocabStudyRoute('choice', 'starter', lesson)).toEqual({
    pathname: '/vocab-choice',
    params: { collectionId: 'starter', groupIndex: '1', groupSize: '20', groupStart: '0' },
  });
  expect(getVocabStudyRoute('sleep', 'starter', lesson)).toBeNull();
});

/**
 * Lesson 1 holds items 0 to 19 of 45, so the next starts at 0 + 20 = 20.
 */
const FIRST = { groupStart: '0', groupSize: '20', groupIndex: '1', totalItems: 45, currentItemCount: 20 };

test.each([
  { lesson: FIRST, next: { groupStart: '20', groupIndex: '2' }, because: 'it follows' },
  {
    lesson: { ...FIRST, currentItemCount: 18 },
    next: { groupStart: '18', groupIndex: '2' },
    because: 'no item is skipped after a short lesson',
  },
  {
    lesson: { ...FIRST, groupStart: '20', groupIndex: undefined },
    next: { groupStart: '40', groupIndex: '3' },
    because: 'the place gives the number',
  },
  { lesson: { ...FIRST, groupStart: '40', currentItemCount: 5 }, next: null, because: 'it was the last one' },
  { lesson: { ...FIRST, totalItems: 0 }, next: null, because: 'nothing is known yet' },
  { lesson: { ...FIRST, groupStart: undefined }, next: null, because: 'the route names no lesson' },
  {
    lesson: { ...FIRST, sourceType: 'wordbookFavorites' },
    next: null,
    because: 'favourites need a cursor',
  },
  {
    lesson: { ...FIRST, sourceType: 'wordbookFavorites', nextSourceCursor: 'c2' },
    next: { groupStart: '20', groupIndex: '2', sourceType: 'wordbookFavorites', sourceCursor: 'c2' },
    because: 'the cursor leads on',
  },
])('after $lesson comes $next: $because', ({ lesson, next }) => {
  // With start 40 and 5 items the next start would be 45, which equals the total, so no route
  // comes back.
  const route = getNextVocabStudyRoute('traditional', 'starter', lesson);
  expect(route?.params ?? null).toEqual(next && { collectionId: 'starter', groupSize: '20', ...next });
});
