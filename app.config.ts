import type { ExpoConfig } from 'expo/config';

const GREEN_DEEP = '#006241';

/** WeChat comes back to the application under its identifier (Android, iOS) and its universal link (iOS). */
const wechatAppId = process.env.EXPO_PUBLIC_WECHAT_APP_ID?.trim();
const wechatUniversalLink = process.env.EXPO_PUBLIC_WECHAT_UNIVERSAL_LINK?.trim();

const config: ExpoConfig = {
  name: '沐澜语舍',
  slug: 'mulan-yushe',
  version: '1.0.0',
  orientation: 'portrait',
  scheme: ['brisvanel', ...(wechatAppId ? [wechatAppId] : [])],
  userInterfaceStyle: 'light',
  icon: './assets/images/app-icon.png',
  ios: {
    bundleIdentifier: 'cn.brisvanel.app',
    supportsTablet: false,
    usesAppleSignIn: true,
    associatedDomains: wechatUniversalLink ? [`applinks:${new URL(wechatUniversalLink).host}`] : [],
    infoPlist: { LSApplicationQueriesSchemes: ['weixin', 'weixinULAPI', 'weixinURLParamsAPI'] },
  },
  android: {
    package: 'cn.brisvanel.app',
    adaptiveIcon: {
      foregroundImage: './assets/images/app-icon-foreground.png',
      monochromeImage: './assets/images/app-icon-foreground.png',
      backgroundColor: GREEN_DEEP,
    },
  },
  web: { bundler: 'metro', output: 'single', favicon: './assets/images/app-icon.png' },
  plugins: [
    ['expo-router', { sitemap: false }],
    'expo-native-wechat',
    'expo-secure-store',
    'expo-sqlite',
    'expo-font',
    [
      'expo-splash-screen',
      { image: './assets/images/app-icon-foreground.png', imageWidth: 240, backgroundColor: GREEN_DEEP },
    ],
  ],
  experiments: { reactCompiler: true, typedRoutes: false },
};

export default config;
