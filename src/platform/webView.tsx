/*
 * Shows the outside page in a native web view, with the caller's loading view laid over it.
 * Cookies, storage and cache are on, so that a page can remember its visitor.
 */
import { StyleSheet, View } from 'react-native';
import { WebView } from 'react-native-webview';
import type { PlatformWebViewComponent } from './webView.types';

// Any other address would be handed to the system's browser. Development servers speak plain HTTP.
const ALLOWED_ORIGINS = __DEV__ ? ['https://*', 'http://*'] : ['https://*'];

/**
 * `renderLoading` has an effect only together with `startInLoadingState`. Without support for
 * several windows, Android opens a link meant for a new window in this same view.
 */
export const PlatformWebView: PlatformWebViewComponent = ({
  url,
  title,
  loadingView,
  headers,
  userAgent,
}) => (
  <WebView
    source={{ uri: url, headers }}
    accessibilityLabel={title}
    userAgent={userAgent}
    originWhitelist={ALLOWED_ORIGINS}
    startInLoadingState
    renderLoading={() => <View style={StyleSheet.absoluteFill}>{loadingView}</View>}
    javaScriptEnabled
    domStorageEnabled
    cacheEnabled
    incognito={false}
    sharedCookiesEnabled
    thirdPartyCookiesEnabled
    allowsBackForwardNavigationGestures
    scrollEnabled
    nestedScrollEnabled
    setSupportMultipleWindows={false}
  />
);
