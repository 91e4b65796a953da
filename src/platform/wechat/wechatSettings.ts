/** Identifiers that WeChat gave the operator; empty when a build does not set them. */
export function readWechatSettings() {
  return {
    appId: process.env.EXPO_PUBLIC_WECHAT_APP_ID?.trim() ?? '',
    universalLink: process.env.EXPO_PUBLIC_WECHAT_UNIVERSAL_LINK?.trim() ?? '',
    corporateId: process.env.EXPO_PUBLIC_WECHAT_CORPORATE_ID?.trim() ?? '',
    customerServiceUrl: process.env.EXPO_PUBLIC_WECHAT_CUSTOMER_SERVICE_URL?.trim() ?? '',
  };
}
