/*
 * Drives signing in and customer service against a mocked bridge, from a missing native module to
 * the answers of WeChat itself. Both services remember their registration in a module variable
 * that outlives a test, so the order counts: the test without an identifier must run before those
 * that register.
 */
import { wechatAuth } from './wechatAuth';
import { wechatCustomerService } from './wechatCustomerService';

/**
 * Jest lifts `jest.mock` above the imports and lets its factory use outer variables only if their
 * names begin with `mock`. The bridge is imported when a service first asks for it, and by then
 * this constant has its value.
 */
const mockBridge = {
  registerApp: jest.fn(),
  isWechatInstalled: jest.fn(),
  sendAuthRequest: jest.fn(),
  openCustomerService: jest.fn(),
};
/**
 * Read at each call of the mocked function, so that a test can take the native module away by
 * setting null.
 */
let mockNativeModule: object | null;
jest.mock('expo-native-wechat', () => mockBridge);
jest.mock('expo', () => ({
  ...jest.requireActual('expo'),
  requireOptionalNativeModule: () => mockNativeModule,
}));

beforeEach(() => {
  mockNativeModule = {};
  // Settings are trimmed: this counts as `wx-test`, and the single space in a later test counts as
  // no identifier.
  process.env.EXPO_PUBLIC_WECHAT_APP_ID = ' wx-test ';
  // A reset also drops answers queued with `Once` that a test has left unused.
  mockBridge.registerApp.mockReset().mockResolvedValue({ success: true });
  mockBridge.isWechatInstalled.mockReset().mockResolvedValue({ success: true });
  mockBridge.sendAuthRequest.mockReset();
  mockBridge.openCustomerService.mockReset();
});
afterEach(() => jest.useRealTimers());

test('a build without the native module says so', async () => {
  mockNativeModule = null;
  expect(await wechatAuth.isAvailable()).toBe(false);
  expect(await wechatAuth.authorize()).toEqual({ status: 'unsupported' });
  expect(await wechatCustomerService.open()).toEqual({ status: 'unsupported' });
});

test('a build without an application identifier says so, until it has one', async () => {
  process.env.EXPO_PUBLIC_WECHAT_APP_ID = ' ';
  expect(await wechatAuth.authorize()).toEqual({ status: 'failed', message: '微信登录配置缺失。' });
  expect(await wechatCustomerService.open()).toMatchObject({ status: 'failed' });
  expect(mockBridge.registerApp).not.toHaveBeenCalled();
});

const invalid = { status: 'failed', message: '微信授权结果无效，请重试。' };
const failed = { status: 'failed', message: '微信授权失败，请重试。' };

// An answer that arrives is judged by its code, where only -2 means cancelled. One that is thrown
// is judged by its message: "(-2) null" contains -2, "(-4) denied" does not. The first row has no
// state and still counts as ours.
test.each([
  { answer: { errorCode: 0, data: { code: 'abc' } }, result: { status: 'authorized', code: 'abc' } },
  { answer: { errorCode: 0, data: { code: '' } }, result: invalid },
  { answer: { errorCode: 0, data: { code: 'abc', state: 'of another request' } }, result: invalid },
  { answer: { errorCode: -4, data: {} }, result: invalid },
  { answer: { errorCode: -2, data: {} }, result: { status: 'cancelled' } },
  { answer: new Error('[Native Wechat]: (-2) null'), result: { status: 'cancelled' } },
  { answer: new Error('[Native Wechat]: (-4) denied'), result: failed },
])('WeChat answers $answer: $result', async ({ answer, result }) => {
  mockBridge.sendAuthRequest.mockImplementation(async () => {
    if (answer instanceof Error) throw answer;
    return answer;
  });
  expect(await wechatAuth.authorize()).toEqual(result);
});

test('the learner learns that WeChat is missing, or does not answer', async () => {
  mockBridge.isWechatInstalled.mockResolvedValueOnce({ success: false });
  expect(await wechatAuth.authorize()).toEqual({ status: 'not_installed' });

  jest.useFakeTimers();
  mockBridge.sendAuthRequest.mockReturnValue(new Promise(() => {}));
  const result = wechatAuth.authorize();
  // The async form also lets promises settle, which `authorize` needs in order to reach its timer.
  // The time equals the limit in `wechatAuth`.
  await jest.advanceTimersByTimeAsync(120_000);
  expect(await result).toEqual({ status: 'failed', message: '微信授权超时，请重试。' });
});

test('customer service tries to register again after a refusal', async () => {
  // A refusal is not remembered, so the next `open` registers again.
  mockBridge.registerApp.mockResolvedValueOnce({ success: false });
  expect(await wechatCustomerService.open()).toEqual({
    status: 'failed',
    message: '微信客服配置缺失或注册失败，请使用二维码联系客服。',
  });

  // The bridge answers nothing once the application is registered.
  mockBridge.registerApp.mockReturnValueOnce(undefined);
  mockBridge.openCustomerService.mockResolvedValueOnce({ success: true });
  expect(await wechatCustomerService.open()).toEqual({ status: 'opened' });

  // The registration is remembered from the call before, so this one goes straight on to the
  // installation check and the opening.
  mockBridge.openCustomerService.mockResolvedValueOnce({ success: false });
  expect(await wechatCustomerService.open()).toEqual({
    status: 'failed',
    message: '微信客服暂时无法打开，请使用二维码联系客服。',
  });
});
