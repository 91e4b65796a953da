import { act, cleanup, render, screen } from '@testing-library/react-native';
import { ExpoRoot } from 'expo-router';
import { requireContext } from 'expo-router/build/testing-library/context-stubs';
import { VOCAB_PRACTICE_MODES } from '@/contracts';
import { queryClient } from '@/session/queryClient';
import { REQUIRED_PRIVACY_CONSENT } from '@/shell/consent/privacyConsent';
import secureRecords from './ExpoSecureStore';
import { installOfflineDictionary } from './offlineDictionary';
import { openRequests } from './phone';
import { startServerProcess } from './serverProcess';

// The whole application as on a phone, with a learner signed in at a stand-in server. For `*.test.phone.tsx`.

const LESSON = 'collectionId=starter&groupIndex=1&groupSize=10&groupStart=0';
/** For routes that show nothing of their own without. */
const PARAMETERS: Record<string, string> = {
  'announcement-detail': 'id=follow-reading-scores',
  'beginner-alphabet-detail': 'id=letter-1',
  'beginner-alphabet-tracing': 'id=letter-1',
  'chinese-lookup': 'q=你好',
  'dictionary-detail': 'q=книга',
  'dictionary-search': 'q=кни',
  'external-dictionary': 'source=bkrs&q=книга',
  'grammar-guide-detail': 'id=grammar-1-1',
  'grammar-guide-quiz': 'id=grammar-1-1',
  'legal-document': 'slug=privacy-policy',
  'photo-ocr-result': 'text=Привет',
  'phrase-detail': 'phraseStableKey=phrase:ru:bkrs:v2:fs36Ur4baaPksAtWPFw46fmusBq',
  'podcast-detail': 'id=lucky-dumpling',
  'question-bank-detail': 'paperId=paper-15',
  'question-practice-lessons': 'paperId=paper-15&category=grammar',
  'question-wrong-category': 'category=grammar',
  'reading-article': 'id=sit-before-the-road',
  'russian-news-detail': 'id=station-cat',
  vocab: 'bookId=starter&collectionId=starter',
  'vocab-study-groups': 'collectionId=starter&mode=choice',
  ...Object.fromEntries(VOCAB_PRACTICE_MODES.map((mode) => [`vocab-${mode}`, LESSON])),
};

const routes = requireContext(`${process.cwd()}/src/app`);
export const routeNames = routes
  .keys()
  .map((file) => file.replace(/^\.\/(\(tabs\)\/)?|(index)?\.tsx$/g, ''))
  .filter((name) => !/^[_+]/.test(name));

const complaints: string[] = [];
let server: Awaited<ReturnType<typeof startServerProcess>>;

beforeAll(async () => {
  server = await startServerProcess((complaint) => complaints.push(complaint));
  process.env.EXPO_PUBLIC_API_BASE_URL = server.apiBaseUrl;
  await installOfflineDictionary();
  const { accessToken, user } = await server.signIn();
  PARAMETERS['question-practice'] = `sessionId=${await startExamLesson(accessToken)}`;
  const consent = { schemaVersion: 1, ...REQUIRED_PRIVACY_CONSENT, acceptedAt: new Date().toISOString() };
  await secureRecords.setValueWithKeyAsync(JSON.stringify(consent), 'brisvanel.privacyConsent.v1');
  await secureRecords.setValueWithKeyAsync(accessToken, 'brisvanel.auth.accessToken');
  await secureRecords.setValueWithKeyAsync(JSON.stringify(user), 'brisvanel.auth.user');
  jest.spyOn(console, 'error').mockImplementation((...parts) => void complaints.push(parts.join(' ')));
});
afterAll(() => {
  queryClient.clear(); // Its timers would keep the process for minutes.
  server.stop();
});

async function startExamLesson(accessToken: string): Promise<string> {
  const lesson = {
    paperId: 'paper-15',
    category: 'grammar',
    mode: 'normal',
    lessonIndex: 0,
    perLessonCount: 20,
  };
  const answer = await fetch(`${server.apiBaseUrl}/exam-papers/sessions`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${accessToken}` },
    body: JSON.stringify({ ...lesson, idempotencyKey: 'first' }),
  });
  return (await answer.json()).session.id;
}

/** Opens a page, waits until it has come to rest, and gives its texts and what React or the server complained of. */
export async function openRoute(
  name: string,
  parameters = PARAMETERS[name] ?? '',
): Promise<{ texts: string; complaints: string[] }> {
  complaints.length = 0;
  render(<ExpoRoot context={routes} location={`/${name}?${encodeURI(parameters)}`} />);
  await settle();
  const texts = readTexts(screen.toJSON() as Drawn).join('\n');
  cleanup();
  if (/^缺少/m.test(texts)) {
    complaints.push(
      `/${name} was opened without what it shows: name that in PARAMETERS (test/openRoute.tsx)`,
    );
  }
  return { texts, complaints };
}

/** React draws only when an `act` ends: so a wait is many short ones. */
async function settle() {
  let quietRounds = 0;
  for (const end = Date.now() + 3_000; quietRounds < 5 && Date.now() < end;) {
    await act(() => new Promise<void>((resolve) => setTimeout(resolve, 20)));
    quietRounds = openRequests.size === 0 ? quietRounds + 1 : 0;
  }
}

type Drawn =
  | { type: string; props: { accessibilityLabel?: string }; children: (Drawn | string)[] | null }
  | string
  | null;

/** Labels are texts too. A phone ends the application for text that stands outside of `Text`. */
function readTexts(drawn: Drawn | Drawn[]): string[] {
  if (drawn === null) return [];
  if (Array.isArray(drawn)) return drawn.flatMap((each) => readTexts(each));
  if (typeof drawn === 'string') return [`OUTSIDE OF TEXT: ${drawn}`];
  const { type, props, children } = drawn;
  const inner = type === 'Text' ? [joinText(drawn)] : readTexts(children ?? []);
  return props.accessibilityLabel === undefined ? inner : [props.accessibilityLabel, ...inner];
}

function joinText(drawn: Drawn): string {
  if (drawn === null || typeof drawn === 'string') return drawn ?? '';
  return (drawn.children ?? []).map(joinText).join('');
}
