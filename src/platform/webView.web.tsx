import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { PlatformWebViewComponent } from './webView.types';

export const PlatformWebView: PlatformWebViewComponent = ({ url, title, loadingView }) => {
  const [loadedUrl, setLoadedUrl] = useState<string>();
  return (
    <>
      <iframe
        key={url}
        src={url}
        title={title}
        sandbox="allow-scripts allow-same-origin allow-forms"
        onLoad={() => setLoadedUrl(url)}
        style={{ width: '100%', height: '100%', border: 0 }}
      />
      {loadedUrl !== url && <View style={StyleSheet.absoluteFill}>{loadingView}</View>}
    </>
  );
};
