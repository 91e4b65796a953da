import type { AppleAuthResult } from './appleAuth.types';
import type { WechatAuthResult } from './wechat/wechatAuth.types';
import type { WechatCustomerServiceResult } from './wechat/wechatCustomerService.types';

/** What a browser test puts in place of the phone that a browser is not. */
export type ScriptedDevice = {
  operatingSystem?: string;
  wechatAuth?: WechatAuthResult;
  wechatCustomerService?: WechatCustomerServiceResult;
  appleAuth?: AppleAuthResult;
  /** As if the build had telemetry switched on. */
  isTelemetryBuild?: boolean;
};

declare global {
  /** Set by a test before the page's own scripts run. */
  var scriptedDevice: ScriptedDevice | undefined;
}

/** Only a build made for tests has an answer. */
export function readScriptedDevice(): ScriptedDevice {
  return (process.env.EXPO_PUBLIC_E2E ? globalThis.scriptedDevice : undefined) ?? {};
}
