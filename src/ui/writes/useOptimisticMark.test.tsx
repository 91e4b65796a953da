import { notifyManager, QueryClient, QueryClientProvider, useQuery } from '@tanstack/react-query';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import { store } from '@/session/sessionStore';
import { beLearner } from '../../../test/signIn';
import { AppToastProvider } from '../layers/AppToast';
import { LayerHost } from '../layers/LayerHost';
import { useOptimisticMark } from './useOptimisticMark';

// The cache tells its news outside of React's own updates.
notifyManager.setNotifyFunction(act);

/** Does something, and lets all that follows from it happen. */
const settle = (doSomething: () => void) =>
  act(async () => {
    doSomething();
    await new Promise((resolve) => setTimeout(resolve, 10));
  });

type Lesson = { learned: number; word: { saved: boolean } };
const lessonKey = ['lesson'];

/** The writes that wait for their answer: their direction and their key. */
let writes: (Record<'answer' | 'answerOtherwise' | 'fail', () => void> & { saved: boolean; key: string })[];
let cache: QueryClient;
/** As the server knows it. */
let lesson: Lesson;

function Word() {
  const { data } = useQuery({ queryKey: lessonKey, queryFn: async () => lesson, staleTime: Infinity });
  const isSaved = data?.word.saved ?? false;
  const { change } = useOptimisticMark<Lesson['word'], Lesson>({
    target: 'дом',
    keySession: 'word',
    queryKey: lessonKey,
    part: { read: ({ word }) => word, put: (lesson, word) => ({ ...lesson, word }) },
    withMark: (_word, saved) => ({ saved }),
    write: (saved, { idempotencyKey }) =>
      new Promise((resolve, reject) => {
        const answer = () => resolve({ saved });
        const answerOtherwise = () => resolve({ saved: !saved });
        const fail = () => reject(new Error('refused'));
        writes.push({ saved, key: idempotencyKey, answer, answerOtherwise, fail });
      }),
    failureMessage: '收藏失败',
  });
  return <Text onPress={() => change(!isSaved)}>{isSaved ? '已收藏' : '收藏'}</Text>;
}

beforeEach(async () => {
  writes = [];
  lesson = { learned: 0, word: { saved: false } };
  cache = new QueryClient({
    defaultOptions: { queries: { gcTime: Infinity }, mutations: { gcTime: Infinity } },
  });
  beLearner();
  render(page(1));
  await settle(() => {});
});

// What a test leaves unanswered would hold back the next one's writes.
afterEach(() => settle(() => writes.forEach(({ answer }) => answer())));

const page = (visit: number) => (
  <Provider store={store}>
    <QueryClientProvider client={cache}>
      <LayerHost>
        <AppToastProvider>
          <Word key={visit} />
        </AppToastProvider>
      </LayerHost>
    </QueryClientProvider>
  </Provider>
);

const press = () => settle(() => fireEvent.press(screen.getByText(/收藏$/)));
const end = (how: 'answer' | 'answerOtherwise' | 'fail') => settle(writes.at(-1)![how]);

test('a mark that the server refuses goes back alone and says so; what else changed meanwhile stays', async () => {
  await press();
  expect(screen.getByText('已收藏')).toBeOnTheScreen();
  lesson = { ...lesson, learned: 1 };
  act(() => void cache.setQueryData<Lesson>(lessonKey, (cached) => cached && { ...cached, learned: 1 }));
  await end('fail');
  expect(cache.getQueryData(lessonKey)).toEqual({ learned: 1, word: { saved: false } });
  expect(screen.getByText('收藏失败')).toBeOnTheScreen();
});

test('a write that is tried again keeps its key, until it or its opposite has succeeded', async () => {
  for (const how of ['fail', 'answer', 'answer', 'answer'] as const) {
    await press();
    await end(how);
  }
  expect(writes.map(({ saved }) => saved)).toEqual([true, true, false, true]);
  const [lost, saved, removed, savedAgain] = writes.map(({ key }) => key);
  expect(saved).toBe(lost);
  expect(new Set([saved, removed, savedAgain]).size).toBe(3);
});

test('an answer that was lost is asked for, and the same write can be done again later', async () => {
  await press();
  lesson = { learned: 0, word: { saved: true } };
  await end('fail');
  expect(screen.getByText('已收藏')).toBeOnTheScreen();

  await press();
  await end('answer');
  await press();
  expect(writes.map(({ saved }) => saved)).toEqual([true, false, true]);
  expect(writes[2]!.key).not.toBe(writes[0]!.key);
});

test('the latest wish holds, also when the answer to an earlier one comes late', async () => {
  await press();
  await settle(() => screen.rerender(page(2)));
  await press();
  expect(writes).toHaveLength(1);

  await end('answer');
  expect(screen.getByText('收藏')).toBeOnTheScreen();
  await end('answer');
  expect(screen.getByText('收藏')).toBeOnTheScreen();
  expect(writes.map(({ saved }) => saved)).toEqual([true, false]);
});

test('a wish is repeated only for the learner who had it', async () => {
  await press();
  await end('fail');
  await settle(() => beLearner('another token', 'another learner'));
  await press();
  expect(writes[1]!.key).not.toBe(writes[0]!.key);
});

test('a server that says otherwise than it was asked to is asked what it holds', async () => {
  await press();
  lesson = { learned: 5, word: { saved: true } };
  await end('answerOtherwise');
  expect(cache.getQueryData(lessonKey)).toEqual(lesson);
});
