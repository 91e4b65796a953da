/*
 * Asks WeChat for an authorization code and turns each outcome into a `WechatAuthResult`.
 * `authorize` loads the bridge, and `askForCode` registers the application if needed, checks that
 * WeChat is installed, sends the request and judges the answer. What is thrown on the way goes
 * through `explainFailure`.
 */
import { createRandomId } from '../randomId';
import type { WechatAuth, WechatAuthResult } from './wechatAuth.types';
import { isYes, loadWechatBridge, type WechatBridge } from './wechatBridge';
import { readWechatSettings } from './wechatSettings';

const WECHAT_ANSWER_TIMEOUT_MS = 120_000;
const USER_CANCELLED = -2;

/**
 * Set only after `registerApp` has resolved: if it throws, the next attempt registers again.
 * Customer service keeps a flag of its own.
 */
let isRegistered = false;

export const wechatAuth: WechatAuth = {
  isAvailable: async () => (await loadWechatBridge()) !== undefined,

  async authorize() {
    const bridge = await loadWechatBridge();
    if (!bridge) return { status: 'unsupported' };
    try {
      // The `await` is needed here: without it a rejection would pass by the `catch` below and
      // reach the caller.
      return await askForCode(bridge);
    } catch (failure) {
      return explainFailure(failure);
    }
  },
};

async function askForCode(bridge: WechatBridge): Promise<WechatAuthResult> {
  if (!isRegistered) {
    const { appId, universalLink } = readWechatSettings();
    if (!appId) return { status: 'failed', message: '微信登录配置缺失。' };
    await bridge.registerApp({ appid: appId, universalLink });
    isRegistered = true;
  }
  if (!isYes(await bridge.isWechatInstalled())) return { status: 'not_installed' };

  const state = createRandomId();
  const request = bridge.sendAuthRequest({ scope: 'snsapi_userinfo', state });
  const { errorCode, data } = await withinTime(request);
  if (errorCode === USER_CANCELLED) return { status: 'cancelled' };

  // On Android the bridge sends no state, so none comes back. One that differs answers another request.
  const isOurs = !data?.state || data.state === state;
  // Success needs all three: a zero error code, a code that is not empty, and no foreign state. An
  // answer of 0 with the code '' is therefore invalid.
  if (errorCode !== 0 || !data?.code || !isOurs) {
    return { status: 'failed', message: '微信授权结果无效，请重试。' };
  }
  return { status: 'authorized', code: data.code };
}

class WechatTimeoutError extends Error {}

/**
 * Settles with the answer or with the timeout, whichever comes first. A promise settles once, so
 * an answer after the timeout changes nothing.
 */
function withinTime<Answer>(answer: Promise<Answer>): Promise<Answer> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new WechatTimeoutError()), WECHAT_ANSWER_TIMEOUT_MS);
    answer.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}

function explainFailure(failure: unknown): WechatAuthResult {
  if (failure instanceof WechatTimeoutError) return { status: 'failed', message: '微信授权超时，请重试。' };
  // The bridge reports WeChat's own error code only inside the message: "[Native Wechat]: (-2) null".
  const message = failure instanceof Error ? failure.message : '';
  if (/cancel|-2/i.test(message)) return { status: 'cancelled' };
  return { status: 'failed', message: '微信授权失败，请重试。' };
}
