import type { AppleAuthResult } from '@/platform/appleAuth.types';
import type { WechatAuthResult } from '@/platform/wechat/wechatAuth.types';

export type SocialLoginVisibility = { wechat: boolean; apple: boolean };

/** Android offers WeChat even where it is missing: the attempt itself says so. */
export function getSocialLoginVisibility(
  operatingSystem: string,
  isWechatAvailable: boolean,
): SocialLoginVisibility {
  const isIos = operatingSystem === 'ios';
  return { wechat: operatingSystem === 'android' || (isIos && isWechatAvailable), apple: isIos };
}

type Unfinished<Result> = Exclude<Result, { status: 'authorized' }>;

/** Why WeChat gave no proof of who the learner is. Nothing to say when the learner turned back. */
export function explainWechatAuthorization(result: Unfinished<WechatAuthResult>): string | null {
  switch (result.status) {
    case 'cancelled':
      return null;
    case 'not_installed':
      return '请先安装微信后再登录。';
    case 'unsupported':
      return '当前设备不支持微信登录。';
    case 'failed':
      return result.message;
  }
}

export function explainAppleAuthorization(result: Unfinished<AppleAuthResult>): string | null {
  switch (result.status) {
    case 'cancelled':
      return null;
    case 'unsupported':
      return '当前设备不支持 Apple 登录。';
    case 'failed':
      return result.message;
  }
}

/** What a refused WeChat or Apple sign-in tells the learner. */
export function socialAuthErrorMessage(
  code: string | undefined,
  message = '第三方登录失败，请稍后重试。',
): string {
  switch (code) {
    case 'account-disabled':
      return '账号已被停用，请联系管理员。';
    case 'wechat-provider-unavailable':
    case 'apple-provider-unavailable':
      return '登录服务暂时不可用，请稍后重试。';
    default:
      return message;
  }
}
