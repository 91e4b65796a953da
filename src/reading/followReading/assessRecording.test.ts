import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { answerRequests } from '../../../test/answerRequests';
import { pollFollowReadingAssessment } from './assessRecording';
import type { FollowReadingAttempt } from './followReadingState';

test('a score is given up after about a minute, also when no request for it is answered', async () => {
  jest.useFakeTimers();
  unlockPrivacyNetworkForSession();
  answerRequests(() => new Promise(() => {}));
  const attempt = {
    learner: { userId: '1', accessToken: 'token' },
    target: { targetType: 'podcast', targetId: '1', segmentIndex: 0 },
  } as FollowReadingAttempt;
  const report = jest.fn();
  void pollFollowReadingAssessment({ isCurrent: () => true, report }, attempt, '1');
  await jest.advanceTimersByTimeAsync(80_000);
  expect(report.mock.calls).toEqual([[{ type: 'delayed' }]]);
  jest.useRealTimers();
});
