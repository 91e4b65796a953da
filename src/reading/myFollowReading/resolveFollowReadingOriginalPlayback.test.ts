import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { answerRequests } from '../../../test/answerRequests';
import { resolveFollowReadingOriginalPlayback } from './resolveFollowReadingOriginalPlayback';

beforeEach(unlockPrivacyNetworkForSession);

const daily = { userId: 'anna', targetType: 'dailySentence', targetId: 'c', segmentIndex: 0 };
const buildSentence = (id: string) => ({
  id,
  russianText: id,
  dateKey: '',
  audioPlaybackUrl: `https://store/${id}.mp3`,
});

test('a sentence of an earlier day is found while the speech of today is still being made', async () => {
  answerRequests(({ url }) => {
    if (url.includes('/today')) return { status: 503 };
    const page = Number(/page=(\d)/.exec(url)?.[1]);
    return { body: { items: [buildSentence(' abcd'[page]!)], meta: { page, totalPages: 3 } } };
  });
  const { track } = await resolveFollowReadingOriginalPlayback(daily, 'token');
  expect(track.sourceUri).toBe('https://store/c.mp3');

  const isUnavailable = 'FOLLOW_READING_ORIGINAL_AUDIO_UNAVAILABLE';
  await expect(resolveFollowReadingOriginalPlayback({ ...daily, targetId: 'd' }, 'token')).rejects.toThrow(
    isUnavailable,
  );
  await expect(resolveFollowReadingOriginalPlayback(daily, null)).rejects.toThrow(isUnavailable);
});
