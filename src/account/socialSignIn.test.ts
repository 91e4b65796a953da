import { getSocialLoginVisibility, socialAuthErrorMessage } from './socialSignIn';

test.each([
  { system: 'android', hasWechat: false, wechat: true, apple: false },
  { system: 'ios', hasWechat: false, wechat: false, apple: true },
  { system: 'ios', hasWechat: true, wechat: true, apple: true },
  { system: 'web', hasWechat: true, wechat: false, apple: false },
])('on $system, WeChat there: $hasWechat', ({ system, hasWechat, wechat, apple }) => {
  expect(getSocialLoginVisibility(system, hasWechat)).toEqual({ wechat, apple });
});

test.each([
  { code: 'account-disabled', message: '停用', shown: '账号已被停用，请联系管理员。' },
  { code: 'apple-provider-unavailable', message: '503', shown: '登录服务暂时不可用，请稍后重试。' },
  { code: 'network-error', message: '无法连接服务器', shown: '无法连接服务器' },
  { code: undefined, message: undefined, shown: '第三方登录失败，请稍后重试。' },
])('a sign-in refused as $code says: $shown', ({ code, message, shown }) => {
  expect(socialAuthErrorMessage(code, message)).toBe(shown);
});
