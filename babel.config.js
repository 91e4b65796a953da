// Jest reads JSX through this file; Metro would find the preset by itself.
module.exports = (api) => {
  api.cache(true);
  return { presets: ['babel-preset-expo'] };
};
