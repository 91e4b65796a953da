import { renderHook, waitFor } from '@testing-library/react-native';

import { getDefaultPreferenceStorage } from '@/storage/preferenceStorage';
import { leaveApplication } from '../../test/leaveApplication';
import { markDeletedAccount, retryPendingAccountDeletionLocalCleanup } from './deletedAccountCleanup';
import { forgetLearner, KEPT_KEY, queryClient } from './queryClient';
import { useKeptWork } from './useKeptWork';

test('half an essay outlives the application, and leaves the device when its learner signs out', async () => {
  const essay = [KEPT_KEY, 'essay', 'anna'];
  const readStored = async () => (await getDefaultPreferenceStorage())?.getItem('brisvanel:kept-work');
  const application = renderHook(useKeptWork);
  queryClient.setQueryData(essay, 'Я живу');
  leaveApplication();
  await waitFor(async () => expect(await readStored()).toContain('Я живу'));
  application.unmount();
  queryClient.clear();

  renderHook(useKeptWork);
  await waitFor(() => expect(queryClient.getQueryData(essay)).toBe('Я живу'));
  forgetLearner('anna');
  await waitFor(async () => expect(await readStored()).toBe('[]'));
});

test('an interrupted clean-up after a deletion takes the account’s work along at the next start', async () => {
  const storage = await getDefaultPreferenceStorage();
  await storage?.setItem('brisvanel:kept-work', JSON.stringify([[[KEPT_KEY, 'essay', 'anna'], 'Я живу']]));
  await markDeletedAccount('anna');

  const cleaning = retryPendingAccountDeletionLocalCleanup();
  renderHook(useKeptWork);
  await cleaning;
  await waitFor(async () => expect(await storage?.getItem('brisvanel:kept-work')).toBe('[]'));
});
