// Jest reads JSX through this file; Metro would find the preset by itself.
module.exports = (api) => {
  const isForBrowser = api.caller((caller) => caller?.platform === 'web');
  return {
    presets: [
      // Presets run from the last to the first. In a browser nothing reads what worklets carry for a phone's UI thread.
      ...(isForBrowser ? [buildBrowserWorkletsPreset] : []),
      ['babel-preset-expo', { web: { worklets: false, reanimated: false } }],
    ],
    // Metro loads what is imported on demand; Jest needs it turned into `require`.
    env: { test: { plugins: ['@babel/plugin-transform-dynamic-import'] } },
  };
};

function buildBrowserWorkletsPreset() {
  return { plugins: [['react-native-worklets/plugin', { omitNativeOnlyData: true }]] };
}
