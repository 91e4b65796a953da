/*
 * Checks that a session ended by its last group gets through the schemas of both calls, even with
 * null as its current group.
 */
import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { answerRequests } from '../../test/answerRequests';
import { skipExamPaperGroup, submitExamPaperGroup } from './examPapersApi';

test('the last group can be skipped and submitted, though the session then stands at none', async () => {
  unlockPrivacyNetworkForSession();
  const session = { id: 'session', status: 'completed', currentGroupId: null };
  const submission = { id: 'submission', attempts: [] };
  // One body serves both calls: the schema for a skip reads only the session, the one for a
  // submission the other fields too.
  answerRequests(() => ({ body: { session, submission, navigation: [] } }));
  const group = { sessionId: 'session', paperGroupId: 'last' };

  const ended = { session: { status: 'completed' } };
  expect(await skipExamPaperGroup('token', { ...group, clientEventId: 'skip' })).toMatchObject(ended);
  const answers = { ...group, clientSubmissionId: 'submission', answers: [] };
  expect(await submitExamPaperGroup('token', answers)).toMatchObject(ended);
});
