/*
 * Runs the source calls against answered requests and checks the address each one asks for, the
 * records that come back and the failures that precede a request. The source type selects the
 * server paths, and the lesson's start, size and number are turned into query values differently
 * for each source. Beginner village answers are also checked after their conversion to the common
 * records.
 */
import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { answerRequests } from '../../test/answerRequests';
import {
  fetchVocabChoiceQuestionsForSource,
  fetchVocabStudyGroupForSource,
  submitVocabChoiceAnswerForSource,
  type VocabStudySource,
} from './studySources';

beforeEach(unlockPrivacyNetworkForSession);

const PROGRESS = { totalItems: 45, learnedItems: 2, resumeGroupIndex: 0, resumeItemIndex: 2 };
/**
 * The slash in the topic id reaches the expected paths as a plain one, because readRequest decodes
 * the address before comparing.
 */
const BEGINNER = { sourceType: 'beginnerVillage', releaseId: 'r1', topicId: 'a/b' };
const FAVORITES = { sourceType: 'wordbookFavorites' };

/** The request as a path below the API base, query included. */
async function readRequest(body: object, send: () => Promise<unknown>): Promise<string> {
  // The answer must be set up before send runs, and its body must satisfy the schema of the call,
  // or send rejects before the address can be read.
  const requests = answerRequests(() => ({ body }));
  await send();
  return decodeURIComponent(requests[0]!.url.split('/api/v1')[1]!);
}

/**
 * Start 40 with size 20 gives floor(40 / 20) + 1 = lesson 3. The size 'many' is no number, so the
 * source's usual size steps in: 20 for favourites, but 10 for the beginner village, where the same
 * start gives lesson 5.
 */
const LESSONS: { source: VocabStudySource; start: string; size: string; path: string; because: string }[] = [
  {
    source: { sourceType: 'somethingNew' },
    start: '40',
    size: '20',
    path: '/dictionary/study/books/group?collectionId=c&groupIndex=1&groupStart=40&groupSize=20',
    because: 'any other source is a wordbook, whose range says which lesson it is',
  },
  {
    source: { ...FAVORITES, groupIndex: '3', sourceCursor: 'c3' },
    start: '0',
    size: '20',
    path: '/dictionary/study/wordbook-favorites/group?groupIndex=3&groupSize=20&sourceCursor=c3',
    because: 'favourites go by the number',
  },
  {
    source: { ...FAVORITES, groupIndex: '0', sourceCursor: '' },
    start: '40',
    size: 'many',
    path: '/dictionary/study/wordbook-favorites/group?groupIndex=3&groupSize=20',
    because: 'without a number the place gives it',
  },
  {
    source: { ...BEGINNER, groupIndex: '1' },
    start: '40',
    size: 'many',
    path: '/beginner-village/releases/r1/vocabulary/a/b/study-group?groupIndex=5&groupSize=10',
    because: 'there the place alone counts, and lessons are shorter',
  },
];

test.each(LESSONS)('a lesson is asked for at $path: $because', async ({ source, start, size, path }) => {
  const beginner = { topic: { id: 't', itemCount: 45 }, progress: PROGRESS, items: [] };
  // One body carries the fields of both answer shapes, so every row can use it whichever schema
  // its source applies.
  const body = { book: {}, words: [], ...beginner };
  const lesson = { collectionId: 'c', groupStart: start, groupSize: size };
  expect(await readRequest(body, () => fetchVocabStudyGroupForSource('token', source, lesson))).toBe(path);
});

test('the beginner village answers in records of its own, which become the common ones', async () => {
  const item = { id: 'i1', russianText: 'дом', chineseText: '房子', learned: true, favorited: false };
  answerRequests(() => ({
    body: {
      releaseId: 'r1',
      topic: { id: 't', name: '家', sourceStableKey: 'home', itemCount: 45 },
      groupIndex: 3,
      groupSize: 20,
      totalGroups: 3,
      progress: PROGRESS,
      items: [{ ...item, audioUrl: 'https://audio/дом' }],
    },
  }));
  // No topicId is needed in the source's absence of choice: BEGINNER has its own, and that one
  // wins over the collectionId given here.
  const group = await fetchVocabStudyGroupForSource('token', BEGINNER, {
    collectionId: 't',
    groupStart: 40,
    groupSize: 20,
  });
  // The item is the first of lesson 3 at size 20, so 40 items stand before it and its sortOrder is
  // 41.
  expect(group).toMatchObject({
    book: { id: 't', title: '家', totalWords: 45 },
    progress: { totalWords: 45, learnedWords: 2, completed: false },
    words: [
      {
        collectionItemId: 'i1',
        sortOrder: 41,
        learned: true,
        audioAssets: { display: { playbackUrl: 'https://audio/дом' } },
        audioFallbackDescriptors: { definition: { vocabularyItemId: 'i1' } },
      },
    ],
  });
  // toMatchObject ignores surplus keys, so the absence of recordings for other fields needs a
  // check of its own.
  expect(Object.keys(group.words[0]!.audioAssets!)).toEqual(['display']);
});

test('questions of favourites know no session; those of the beginner village go by the place', async () => {
  const body = { book: {}, progress: PROGRESS, questions: [] };
  const ask = (source: VocabStudySource) =>
    readRequest(body, () =>
      fetchVocabChoiceQuestionsForSource('token', source, { collectionId: 'c', sessionKey: 's' }),
    );
  expect(await ask(FAVORITES)).toBe(
    '/dictionary/study/wordbook-favorites/choice-questions?groupIndex=1&groupSize=20',
  );
  // With topicId undefined, the collectionId 'c' takes its place in the path. Start 20 at size 10
  // gives floor(20 / 10) + 1 = 3.
  expect(await ask({ ...BEGINNER, topicId: undefined, groupStart: '20', groupSize: '10' })).toBe(
    '/beginner-village/releases/r1/vocabulary/c/choices?sessionKey=s&groupSize=10&groupIndex=3',
  );
});

test('a route of the beginner village that lacks its ids sends nothing', async () => {
  const requests = answerRequests(() => ({ body: {} }));
  const answer = { questionId: 'q', selectedOptionKey: 'A', idempotencyKey: 'k' } as const;
  // A blank id counts as missing, since ids are trimmed before the check.
  await expect(
    submitVocabChoiceAnswerForSource('token', { ...BEGINNER, releaseId: ' ' }, answer),
  ).rejects.toMatchObject({ message: '新手村学习参数缺少 releaseId。', status: 400 });
  await expect(
    submitVocabChoiceAnswerForSource('token', { ...BEGINNER, topicId: undefined }, answer),
  ).rejects.toMatchObject({ message: '新手村学习参数缺少 topicId。' });
  // Both failures must come before anything is sent, so no request may have been recorded.
  expect(requests).toEqual([]);
});
