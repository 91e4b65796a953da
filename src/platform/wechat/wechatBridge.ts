import { requireOptionalNativeModule } from 'expo';
import type * as WechatBridgeModule from 'expo-native-wechat';

export type WechatBridge = Pick<
  typeof WechatBridgeModule,
  'registerApp' | 'isWechatInstalled' | 'sendAuthRequest' | 'openCustomerService'
>;

/** A build may come without the native module; then there is no bridge. */
export async function loadWechatBridge(): Promise<WechatBridge | undefined> {
  // The bridge throws while it loads when its native module is missing, and Metro ends the application for that.
  if (!requireOptionalNativeModule('ExpoNativeWechat')) return undefined;
  return import('expo-native-wechat').catch(() => undefined);
}

/** The bridge says yes with `true`, or with a record of the call's success. */
export function isYes(answer: unknown): boolean {
  return answer === true || (answer as { success?: unknown } | null | undefined)?.success === true;
}
