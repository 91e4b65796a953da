const path = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');

/** Metro settings for a small application in this folder, which uses the packages of the one around it. */
module.exports = function shareModules(folder, sharedFolders = ['node_modules']) {
  const root = path.resolve(folder, '../../..');
  const config = getDefaultConfig(folder);
  config.watchFolders = sharedFolders.map((name) => path.join(root, name));
  config.resolver.nodeModulesPaths = [path.join(root, 'node_modules')];
  config.resolver.assetExts.push('wasm');
  return config;
};
