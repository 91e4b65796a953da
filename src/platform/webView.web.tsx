import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { PlatformWebViewComponent } from './webView.types';

export const PlatformWebView: PlatformWebViewComponent = ({ url, title, loadingView }) => {
  const [loadedUrl, setLoadedUrl] = useState<string>();
  return (
    <View style={styles.view}>
      <View style={styles.view}>
        <iframe
          key={url}
          src={url}
          title={title}
          sandbox="allow-scripts allow-same-origin allow-forms"
          onLoad={() => setLoadedUrl(url)}
          style={{ width: '100%', height: '100%', border: 0 }}
        />
        {loadedUrl !== url && <View style={StyleSheet.absoluteFill}>{loadingView}</View>}
      </View>
      {/* Some sites refuse to stand in a frame, and nothing tells this page so. */}
      <Text {...linkTo(url)} style={styles.link}>
        在新窗口中打开这个网页
      </Text>
    </View>
  );
};

/** React Native for Web draws these as a plain link; React Native's types don't know them. */
const linkTo = (href: string) => ({ href, hrefAttrs: { target: 'blank', rel: 'noreferrer' } });

const styles = StyleSheet.create({
  view: { flex: 1 },
  link: { padding: 12, fontSize: 13, opacity: 0.7, textAlign: 'center', textDecorationLine: 'underline' },
});
