import { act, cleanup, render, screen, waitFor } from '@testing-library/react-native';
import { ExpoRoot } from 'expo-router';
import { requireContext } from 'expo-router/build/testing-library/context-stubs';
import secureRecords from '../../test/ExpoSecureStore';
import { installOfflineDictionary } from '../../test/offlineDictionary';
import { openAudio, openRequests } from '../../test/phone';
import { startServerProcess } from '../../test/serverProcess';
import { queryClient } from '@/session/queryClient';
import { REQUIRED_PRIVACY_CONSENT } from './consent/privacyConsent';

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
  'podcast-detail': 'id=lucky-dumpling',
  'question-bank-detail': 'paperId=paper-15',
  'question-practice-lessons': 'paperId=paper-15&category=grammar',
  'question-wrong-category': 'category=grammar',
  'reading-article': 'id=sit-before-the-road',
  'russian-news-detail': 'id=station-cat',
  vocab: 'bookId=starter&collectionId=starter',
  'vocab-choice': LESSON,
  'vocab-dictation': LESSON,
  'vocab-flashcard': LESSON,
  'vocab-radio': LESSON,
  'vocab-study-groups': 'collectionId=starter&mode=choice',
  'vocab-traditional': LESSON,
};

const routes = requireContext(`${process.cwd()}/src/app`);
const paths = routes
  .keys()
  .map((file) => file.replace(/^\.\/(\(tabs\)\/)?|(index)?\.tsx$/g, ''))
  .filter((name) => !/^[_+]/.test(name));

const complaints: string[] = [];
let server: Awaited<ReturnType<typeof startServerProcess>>;

beforeAll(async () => {
  server = await startServerProcess();
  process.env.EXPO_PUBLIC_API_BASE_URL = server.apiBaseUrl;
  await installOfflineDictionary();
  const { accessToken, user } = await server.signIn();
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

/** React draws only when an `act` ends: so a wait is many short ones. */
async function settle() {
  let quietRounds = 0;
  for (const end = Date.now() + 3_000; quietRounds < 5 && Date.now() < end;) {
    await act(() => new Promise<void>((resolve) => setTimeout(resolve, 20)));
    quietRounds = openRequests.size === 0 ? quietRounds + 1 : 0;
  }
}

type Drawn = { type: string; children: (Drawn | string)[] | null } | string | null;

/** A phone ends the application for text that stands outside of `Text`. */
function readTexts(drawn: Drawn | Drawn[], isInText = false): string[] {
  if (drawn === null) return [];
  if (Array.isArray(drawn)) return drawn.flatMap((each) => readTexts(each, isInText));
  if (typeof drawn === 'string') return [isInText ? drawn : `OUTSIDE OF TEXT: ${drawn}`];
  return readTexts(drawn.children ?? [], isInText || drawn.type === 'Text');
}

test.each(paths)('/%s opens as on a phone', async (name) => {
  complaints.length = 0;
  render(<ExpoRoot context={routes} location={`/${name}?${encodeURI(PARAMETERS[name] ?? '')}`} />);
  await settle();
  const texts = readTexts(screen.toJSON() as Drawn).join('\n');
  cleanup();

  expect(complaints).toEqual([]);
  expect(texts).not.toBe('');
  expect(texts).not.toMatch(/OUTSIDE OF TEXT|应用暂时无法继续运行|没有找到这个页面/);
  await waitFor(() => expect(openAudio.size).toBe(0));
});
