import {
  copyInvitationCode,
  formatInvitedUserRegistrationDate,
  invitedUserDisplayName,
} from './invitedUsers';

test.each([
  { name: ' 小满 ', shown: '小满' },
  { name: '   ', shown: '未设置昵称' },
  { name: undefined, shown: '未设置昵称' },
])('an invited user named $name is shown as $shown', ({ name, shown }) => {
  expect(invitedUserDisplayName(name)).toBe(shown);
});

test.each([
  { createdAt: new Date(2024, 2, 5, 0, 10).toISOString(), shown: '2024.03.05' },
  { createdAt: new Date(2024, 11, 31, 23, 50).toISOString(), shown: '2024.12.31' },
  { createdAt: '昨天', shown: '注册日期未知' },
])('a registration at $createdAt is dated $shown, by the phone’s own calendar', ({ createdAt, shown }) => {
  expect(formatInvitedUserRegistrationDate(createdAt)).toBe(shown);
});

test.each([
  { clipboard: 'takes the code', copy: async () => {}, message: '邀请码已复制', tone: 'success' },
  {
    clipboard: 'refuses',
    copy: () => Promise.reject(new Error('refused')),
    message: '邀请码复制失败，请稍后重试。',
    tone: 'error',
  },
])('says so when the clipboard $clipboard', async ({ copy, message, tone }) => {
  const showToast = jest.fn();
  await copyInvitationCode('100001', copy, showToast);
  expect(showToast.mock.calls).toEqual([[message, { tone }]]);
});
