/*
 * Runs the wordbook routes on a real server, with the real library content, as one signed-in
 * learner. The server, the learner and what has been learned are shared by all tests. The last
 * test expects the second word of its lesson to be unlearned, so tests that mark words must keep
 * clear of that range.
 */
import Fastify from 'fastify';
import type { VocabChoiceQuestionSet, VocabStudyGroup } from '../../src/vocab/vocabRecords';
import { createLearners } from '../learners';
import { createOnceOnlyWrites } from '../onceOnlyWrites';
import { createSpeech } from '../speech/speech';
import type { World } from '../world';
import { meansTheSame } from './choiceQuestions';
import { readLibrary } from './library';
import { createWordbooks, registerWordbooks } from './wordbooks';

/**
 * The routes must get this same object, since it is the one that issues the token below.
 */
const learners = createLearners();
/**
 * Connections that fetch keeps open would otherwise hold up closing the app.
 */
const app = Fastify({ forceCloseConnections: true });
// The cast covers members of World that aren't supplied here, such as objects.
registerWordbooks(app, {
  learners,
  speech: createSpeech(),
  wordbooks: createWordbooks(),
  writes: createOnceOnlyWrites(),
} as World);
const accessToken = learners.signIn(learners.add().learner);

let address: string;
// Port 0 lets the system pick a free port, and listen resolves to the resulting address.
beforeAll(async () => void (address = await app.listen({ port: 0 })));
afterAll(() => app.close());

/**
 * A body makes it a POST. The status isn't checked, so an error answer comes back as if it were
 * the expected type.
 */
async function call<Answer>(path: string, body?: object): Promise<Answer> {
  const response = await fetch(`${address}/dictionary/study${path}`, {
    method: body ? 'POST' : 'GET',
    headers: { Authorization: `Bearer ${accessToken}`, 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  });
  return (await response.json()) as Answer;
}

test('every item of every wordbook can be read, heard and looked up', () => {
  const { books, itemsById } = readLibrary();
  const items = books.flatMap((book) => book.items);
  // The map keeps one item per id, so equal sizes prove that no id occurs twice.
  expect(itemsById.size).toBe(items.length);
  // Comparing with an empty list makes a failure show the offending entries, not just their
  // number.
  expect(books.filter(({ tags }) => tags.length === 0)).toEqual([]);
  expect(items.filter(({ meaning, example }) => !meaning || !example?.chinese)).toEqual([]);
  // What the dictionary lacks is described to be generated.
  expect(items.filter(({ stableKey }) => !stableKey).length).toBeLessThan(15);
});

test('a question has one right answer, the same under the same key in both directions', async () => {
  const { itemsById } = readLibrary();
  for (const { id } of readLibrary().books) {
    const set = await call<VocabChoiceQuestionSet>(`/choice-questions?collectionId=${id}&sessionKey=one`);
    for (const [place, question] of set.questions.entries()) {
      if (question.questionType !== 'meaning') continue;
      // A meaning question is directly followed by its counterpart in the other direction.
      const opposite = set.questions[place + 1]!;
      const findOptions = ({ options }: typeof question) =>
        options.map(({ targetWordStableKey, key }) => [key, targetWordStableKey]);
      expect(findOptions(opposite)).toEqual(findOptions(question));

      const item = itemsById.get(question.collectionItemId)!;
      const wrong = question.options.filter(({ distractorSource }) => distractorSource !== 'correct');
      expect(wrong).toHaveLength(3);
      // Options carry only their text here, so the item behind a wrong one is found by its
      // meaning.
      const wrongItems = wrong.map(({ text }) =>
        [...itemsById.values()].find(({ meaning }) => meaning === text)!,
      );
      expect(wrongItems.filter((other) => meansTheSame(item, other)).map(({ text }) => text)).toEqual([]);
    }
  }
});

test('a visit that asks again gets its questions again, and a right answer counts as learned', async () => {
  const path = '/choice-questions?collectionId=starter&groupStart=20&groupSize=10&sessionKey=';
  const set = await call<VocabChoiceQuestionSet>(`${path}one`);
  expect(await call(`${path}one`)).toEqual(set);
  expect((await call<VocabChoiceQuestionSet>(`${path}two`)).questions).not.toEqual(set.questions);

  const [question] = set.questions;
  const right = question!.options.find(({ distractorSource }) => distractorSource === 'correct')!;
  const { questionId } = question!;
  await call('/choice-questions/answer', { questionId, selectedOptionKey: right.key, idempotencyKey: 'a' });
  const group = await call<VocabStudyGroup>('/books/group?collectionId=starter&groupStart=20&groupSize=10');
  // Only the lesson's first word was answered, so the second must still be unlearned.
  expect(group.words.map(({ learned }) => learned).slice(0, 2)).toEqual([true, false]);
});
