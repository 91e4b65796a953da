/*
 * Opens WeChat's customer service through the bridge, registering the application first if this
 * module has not yet done so. `register` reports a missing identifier or a refusal as false, and
 * other obstacles become results too, so that the caller gets a status to show.
 */
import { isYes, loadWechatBridge, type WechatBridge } from './wechatBridge';
import type { WechatCustomerService, WechatCustomerServiceResult } from './wechatCustomerService.types';
import { readWechatSettings } from './wechatSettings';

const CANNOT_OPEN: WechatCustomerServiceResult = {
  status: 'failed',
  message: '微信客服暂时无法打开，请使用二维码联系客服。',
};

let isRegistered = false;

export const wechatCustomerService: WechatCustomerService = {
  async open() {
    const bridge = await loadWechatBridge();
    if (!bridge) return { status: 'unsupported' };
    // Catches what the bridge throws at any step of `openWith`: registering, the installation
    // check or the opening.
    return openWith(bridge).catch(() => CANNOT_OPEN);
  },
};

async function openWith(bridge: WechatBridge): Promise<WechatCustomerServiceResult> {
  // `||=` calls `register` only while the flag is false. A refusal leaves it false, so the next
  // `open` tries again.
  isRegistered ||= await register(bridge);
  if (!isRegistered) {
    return { status: 'failed', message: '微信客服配置缺失或注册失败，请使用二维码联系客服。' };
  }
  if (!isYes(await bridge.isWechatInstalled())) return { status: 'not_installed' };

  const { corporateId, customerServiceUrl } = readWechatSettings();
  const answer = await bridge.openCustomerService({ corpid: corporateId, url: customerServiceUrl });
  return isYes(answer) ? { status: 'opened' } : CANNOT_OPEN;
}

async function register(bridge: WechatBridge): Promise<boolean> {
  const { appId, universalLink } = readWechatSettings();
  if (!appId) return false;
  const answer: unknown = await bridge.registerApp({ appid: appId, universalLink });
  // No answer: signing in has registered the application already.
  return answer === undefined || isYes(answer);
}
