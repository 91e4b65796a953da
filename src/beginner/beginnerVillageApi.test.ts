import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { answerRequests } from '../../test/answerRequests';
import { fetchSavedBeginnerSentenceIds } from './beginnerVillageApi';

test.each([
  { count: 0, groups: [] },
  { count: 120, groups: [50, 50, 20] },
])('which of $count sentences are saved is asked in groups of $groups', async ({ count, groups }) => {
  unlockPrivacyNetworkForSession();
  const requests = answerRequests(({ url }) => {
    const asked = new URL(url).searchParams.get('targetIds')!.split(',');
    return { body: { items: [{ utteranceId: asked.at(-1) }] } };
  });
  const ids = Array.from({ length: count }, (_, place) => `s${place + 1}`);

  const saved = await fetchSavedBeginnerSentenceIds('token', ids);

  expect(requests.map(({ url }) => Number(new URL(url).searchParams.get('pageSize')))).toEqual(groups);
  expect(saved).toEqual(groups.length > 0 ? ['s50', 's100', 's120'] : []);
});
