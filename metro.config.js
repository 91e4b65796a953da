const { getDefaultConfig } = require('expo/metro-config');

// Otherwise learners would be the first to notice. A build for browser tests learns later where its server is.
const hasServer =
  process.env.EXPO_PUBLIC_E2E || /^https?:\/\/[^\s'"]+$/.test(process.env.EXPO_PUBLIC_API_BASE_URL);
if (process.env.NODE_ENV === 'production' && !hasServer) {
  throw new Error('A release needs its server: EXPO_PUBLIC_API_BASE_URL=https://…/api/v1 (see README.md)');
}

const config = getDefaultConfig(__dirname);

// expo-sqlite runs SQLite as WebAssembly in the browser.
config.resolver.assetExts.push('wasm');

// This package names a file for browsers that its own "exports" leave out, of which Metro would warn at each start.
const hashesCrypto = `${__dirname}/node_modules/@noble/hashes/crypto.js`;
config.resolver.resolveRequest = (context, name, platform) =>
  context.resolveRequest(context, name === '@noble/hashes/crypto' ? hashesCrypto : name, platform);

// A development build would read the files `.env…` by itself, and prefer them to what `npm start` has set.
config.watcher.additionalExts = [];

// What a module imports runs when it is first used: opening one screen runs nothing of the others.
const { getTransformOptions } = config.transformer;
config.transformer.getTransformOptions = async (...context) => {
  const { transform, ...others } = await getTransformOptions(...context);
  return { ...others, transform: { ...transform, inlineRequires: true } };
};

// Build settings are written into the bundle, but Metro's cache doesn't know them.
config.cacheVersion = JSON.stringify(
  Object.entries(process.env)
    .filter(([name]) => name.startsWith('EXPO_PUBLIC_'))
    .sort(),
);

module.exports = config;
