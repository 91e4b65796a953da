import { createServerTtsAuthRequiredError, getServerTtsPlaybackToastMessage } from './serverTtsErrors';

const NEUTRAL = '语音播放失败，请稍后重试。';

test.each([
  { failure: new Error(' 内容太长。 '), toast: '内容太长。', because: 'it was written for learners' },
  { failure: new Error('Azure_Speech 配额已用完'), toast: NEUTRAL, because: 'it names the provider' },
  { failure: new Error('SubscriptionKey 无效'), toast: NEUTRAL, because: 'it tells of the provider’s key' },
  {
    failure: new Error('my_azure_house 不存在'),
    toast: 'my_azure_house 不存在',
    because: 'only whole words count',
  },
  { failure: new Error('Failed to fetch'), toast: NEUTRAL, because: 'it was written for developers' },
  { failure: undefined, toast: NEUTRAL, because: 'nobody knows why' },
  { failure: createServerTtsAuthRequiredError(), toast: null, because: 'an alert has said it' },
])('$failure is shown as $toast: $because', ({ failure, toast }) => {
  expect(getServerTtsPlaybackToastMessage(failure)).toBe(toast);
});
