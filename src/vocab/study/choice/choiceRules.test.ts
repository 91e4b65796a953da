/*
 * Tests the choice rules on small lessons written as strings of letters, with no server or screen.
 * The first tests build the questions of one direction and step through a round; the tables then
 * check which question a given index shows and what a wrong answer saves. In the last table the
 * key of the answer is made first, because the keys of both save requests are built from it.
 */
import type { VocabChoiceQuestion, VocabChoiceQuestionSet } from '../../vocabRecords';
import {
  buildServerScopedChoiceStudy,
  countAnsweredAsLearned,
  createChoiceIdempotencyKey,
  findInitialChoiceQuestionIndex,
  getChoiceStudyState,
  getNextChoiceQuestionIndex,
  getWrongBeginnerChoiceFavoriteRequest,
  getWrongChoiceVocabSavePayload,
} from './choiceRules';

/** "aBc": three words, of which the one with a capital letter is learned. */
const buildQuestions = (letters: string, questionType = 'meaning') =>
  [...letters].map((letter) => {
    // The letter in lower case is the id, so "B" gives the id "b", and the difference between the
    // two marks the word as learned.
    const id = letter.toLowerCase();
    // These keys start out of order, so that a sorted list can be told from an untouched one.
    const options = [...'DBAC'].map((key) => ({ key }));
    // The spaces around the key have to be gone from the payload and its idempotency key in the
    // last table.
    const word = { learned: letter !== id, wordStableKey: ` ru:${id} ` };
    return { questionId: id, questionType, options, word, collectionId: 'book', collectionItemId: id };
  }) as VocabChoiceQuestion[];

const buildSet = (...questions: VocabChoiceQuestion[][]) =>
  ({ questions: questions.flat() }) as VocabChoiceQuestionSet;

test('a direction has its own questions alone, with their options in order', () => {
  // The questions "x" and "y" have the type of the other direction and must not turn up in the
  // result.
  const set = buildSet(buildQuestions('aB'), buildQuestions('xy', 'word'));
  const { questions } = buildServerScopedChoiceStudy(set, 'russian-to-chinese');

  expect(questions.map(({ questionId, word }) => [questionId, word.learned])).toEqual([
    ['a', false],
    ['b', true],
  ]);
  expect(questions[0]?.options.map(({ key }) => key).join('')).toBe('ABCD');
  // The cache holds the set for others too.
  expect(set.questions[0]?.options.map(({ key }) => key).join('')).toBe('DBAC');
});

test('a lesson that is learned throughout is asked from its beginning', () => {
  const set = buildSet(buildQuestions('ABC'));
  // All three words are learned, so the study marks them as not learned. Without that the round
  // would have nothing to ask.
  const { questions } = buildServerScopedChoiceStudy(set, 'russian-to-chinese');

  expect(findInitialChoiceQuestionIndex(questions)).toBe(0);
  expect(questions.map(({ word }) => word.learned)).toEqual([false, false, false]);
});

test('a lesson that is learned in part is asked about the rest, once', () => {
  const questions = buildQuestions('AbCd');
  const asked: string[] = [];
  let index = findInitialChoiceQuestionIndex(questions);
  // The round starts at b, index 1. Index 2 holds the learned C, so d is shown; at index 3 nothing
  // is left to learn and the loop breaks. The limit of nine ends the test even if the round never
  // completes.
  for (let step = 0; step < 9; step += 1) {
    const state = getChoiceStudyState(countAnsweredAsLearned(questions, asked), index);
    if (state.kind !== 'active') break;
    asked.push(state.question.questionId);
    index = getNextChoiceQuestionIndex(questions, index);
  }
  expect(asked).toEqual(['b', 'd']);
});

// In "abCD", index 2 is learned and so is D after it, so the search goes round to a. Index 4
// equals the number of questions and completes the round, although a and b are not learned. A
// picked question is shown even when it is learned.
test.each([
  { lesson: 'abCD', index: 1, shown: 'b' },
  { lesson: 'abCD', index: 2, shown: 'a' },
  { lesson: 'abCD', index: 3, shown: 'a' },
  { lesson: 'abCD', index: 4, shown: 'completed' },
  { lesson: 'aBcD', index: 1, shown: 'c' },
  { lesson: 'ABCD', index: 0, shown: 'completed' },
  { lesson: 'abCD', index: 3, picked: true, shown: 'd' },
  { lesson: 'abCD', index: 4, picked: true, shown: 'completed' },
  { lesson: '', index: 0, shown: 'empty' },
])('$lesson at $index (picked: $picked) shows $shown', ({ lesson, index, picked, shown }) => {
  const state = getChoiceStudyState(buildQuestions(lesson), index, picked);
  expect(state.kind === 'active' ? state.question.questionId : state.kind).toBe(shown);
});

// An empty right key means that the answer can't be judged, and then nothing is saved.
test.each([
  { chosen: 'A', right: 'A', isSaved: false, because: 'it was known' },
  { chosen: 'A', right: 'B', isSaved: true, because: 'it was not' },
  { chosen: 'A', right: '', isSaved: false, because: 'nobody knows' },
])('of an answer $chosen, where $right is right, the word is saved: $isSaved; $because', (answer) => {
  const [question] = buildQuestions('a') as [VocabChoiceQuestion];
  const given = {
    question,
    selectedOptionKey: answer.chosen,
    correctOptionKey: answer.right,
    answerIdempotencyKey: createChoiceIdempotencyKey('a', 'visit:1'),
  };
  expect(getWrongChoiceVocabSavePayload(given)).toEqual(
    answer.isSaved
      ? {
          wordStableKey: 'ru:a',
          idempotencyKey: 'choice-wrong-vocab:ru:a:choice-correct:a:visit:1',
          reviewContext: { collectionId: 'book', collectionItemId: 'a', mode: 'choice' },
        }
      : null,
  );
  expect(getWrongBeginnerChoiceFavoriteRequest(given)).toEqual(
    answer.isSaved
      ? { vocabularyItemId: 'a', idempotencyKey: 'choice-wrong-beginner:a:choice-correct:a:visit:1' }
      : null,
  );
});
