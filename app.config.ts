import type { ExpoConfig } from 'expo/config';
import { AndroidConfig, withAndroidManifest } from 'expo/config-plugins';

const GREEN_DEEP = '#006241';

/** Stores take only a higher one than before. */
const BUILD = 1;

/** WeChat comes back to the application under its identifier (Android, iOS) and its universal link (iOS). */
const wechatAppId = process.env.EXPO_PUBLIC_WECHAT_APP_ID?.trim();
const wechatUniversalLink = process.env.EXPO_PUBLIC_WECHAT_UNIVERSAL_LINK?.trim();
if (wechatUniversalLink && !wechatUniversalLink.startsWith('https://')) {
  throw new Error('EXPO_PUBLIC_WECHAT_UNIVERSAL_LINK must begin with https://');
}

// What a phone shows when it asks. Each plugin of a service must know every text: the last one wins.
const permissionTexts = {
  microphonePermission: '沐澜语舍需要使用麦克风，用来录制跟读和语音对话。',
  cameraPermission: '沐澜语舍需要使用相机，用来拍照识词、解题和翻译。',
  photosPermission: '沐澜语舍需要读取你选择的照片，用来识词、解题和翻译。',
};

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
    buildNumber: String(BUILD),
    // It has no encryption of its own. Without this line the store asks about that at every upload.
    config: { usesNonExemptEncryption: false },
    supportsTablet: false,
    usesAppleSignIn: true,
    associatedDomains: wechatUniversalLink ? [`applinks:${new URL(wechatUniversalLink).host}`] : undefined,
    infoPlist: {
      // The system's own texts, such as a menu's "拷贝", follow it.
      CFBundleDevelopmentRegion: 'zh-Hans',
      // A picture on an outside dictionary's page can be pressed and saved; without this text that ends the application.
      NSPhotoLibraryAddUsageDescription: '沐澜语舍需要访问相册，用来保存你选择的图片。',
      LSApplicationQueriesSchemes: ['weixin', 'weixinULAPI', 'weixinURLParamsAPI'],
    },
  },
  android: {
    package: 'cn.brisvanel.app',
    versionCode: BUILD,
    adaptiveIcon: {
      foregroundImage: './assets/images/app-icon-foreground.png',
      monochromeImage: './assets/images/app-icon-foreground.png',
      backgroundColor: GREEN_DEEP,
    },
    // Libraries ask for these; nothing here needs them, and the privacy policy doesn't name them.
    blockedPermissions: [
      'android.permission.SYSTEM_ALERT_WINDOW',
      'android.permission.VIBRATE',
      'android.permission.USE_BIOMETRIC',
      'android.permission.USE_FINGERPRINT',
      'android.permission.READ_EXTERNAL_STORAGE',
      'android.permission.WRITE_EXTERNAL_STORAGE',
    ],
  },
  web: { bundler: 'metro', output: 'single', favicon: './assets/images/app-icon.png' },
  plugins: [
    // All screens come together, each runs when it is first shown. Fetched one by one, each would show a gap first.
    ['expo-router', { sitemap: false, asyncRoutes: false }],
    'expo-native-wechat',
    ['expo-secure-store', { faceIDPermission: false }],
    'expo-sqlite',
    'expo-font',
    ['expo-audio', { ...permissionTexts, enableBackgroundPlayback: false }],
    ['expo-camera', { ...permissionTexts, barcodeScannerEnabled: false }],
    ['expo-image-picker', permissionTexts],
    [
      'expo-splash-screen',
      { image: './assets/images/app-icon-foreground.png', imageWidth: 240, backgroundColor: GREEN_DEEP },
    ],
  ],
  extra: { appIcpRecordNumber: process.env.EXPO_PUBLIC_ICP_RECORD_NUMBER?.trim() },
  experiments: { reactCompiler: true, typedRoutes: false },
};

export default withAndroidManifest(config, (project) => {
  const application = AndroidConfig.Manifest.getMainApplicationOrThrow(project.modResults);
  // Without this line a release on Android speaks https only, and the stand-in server speaks http.
  if (process.env.EXPO_PUBLIC_API_BASE_URL?.startsWith('http:')) {
    application.$['android:usesCleartextTraffic'] = 'true';
  }
  // React Native follows these by itself. Otherwise a learner who chooses larger letters, or another language, in the
  // phone's settings comes back to the first page.
  const activity = AndroidConfig.Manifest.getMainActivityOrThrow(project.modResults);
  activity.$['android:configChanges'] += '|fontScale|locale|layoutDirection';
  return project;
});
