import type { ExpoConfig } from 'expo/config';

const GREEN_DEEP = '#006241';

const config: ExpoConfig = {
  name: '沐澜语舍',
  slug: 'mulan-yushe',
  version: '1.0.0',
  orientation: 'portrait',
  scheme: 'brisvanel',
  userInterfaceStyle: 'light',
  icon: './assets/images/app-icon.png',
  ios: { bundleIdentifier: 'cn.brisvanel.app', supportsTablet: false, usesAppleSignIn: true },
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
