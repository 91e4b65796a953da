const phone = require('jest-expo/android/jest-preset');

const moduleNameMapper = {
  // Real SQL (sql.js) under expo-sqlite's own code.
  '^\\./ExpoSQLite$': '<rootDir>/test/ExpoSQLite.ts',
  '^\\./ExpoSecureStore$': '<rootDir>/test/ExpoSecureStore.ts',
  '^\\./ExpoCrypto$': '<rootDir>/test/ExpoCrypto.ts',
  '^@react-native-async-storage/async-storage$':
    '<rootDir>/node_modules/@react-native-async-storage/async-storage/jest/async-storage-mock.js',
  '^react-native-keyboard-controller$': '<rootDir>/node_modules/react-native-keyboard-controller/jest',
  // Their builds for React Native are modules that Jest can't read.
  '^(immer|react-redux)$': '<rootDir>/node_modules/$1/dist/cjs/index.js',
  '^uuid$': '<rootDir>/node_modules/uuid/dist/cjs/index.js',
  '^lucide-react-native/icons/(.*)$': '<rootDir>/node_modules/lucide-react-native/dist/cjs/icons/$1.js',
};
// Screens render without a provider that says where the phone's rounded corners and bars are.
const safeArea = '<rootDir>/test/safeArea.ts';
const native = {
  resolver: 'react-native-worklets/jest/resolver.js',
  setupFiles: ['react-native-gesture-handler/jestSetup.js', '<rootDir>/test/phoneSignals.ts', safeArea],
};

const CODE = String.raw`\.[jt]sx?$`;
const metro = { name: 'metro', bundler: 'metro', platform: 'android' };
/** What a build tells Babel of each file. Without the React Compiler some screens would draw themselves for ever. */
const asInBuild = {
  [`/node_modules/.*${CODE}`]: ['babel-jest', { caller: { ...metro, isNodeModule: true } }],
  ...phone.transform,
  [CODE]: ['babel-jest', { caller: { ...metro, supportsReactCompiler: true } }],
};

module.exports = {
  // The first test of a file waits until all of React Native is translated. That may take minutes on a busy machine.
  testTimeout: 600_000,
  projects: [
    {
      displayName: 'native',
      preset: 'jest-expo',
      ...native,
      setupFiles: [...native.setupFiles, '<rootDir>/test/device.ts'],
      moduleNameMapper,
      testMatch: ['<rootDir>/{src,scripts}/**/*.test.ts?(x)'],
    },
    {
      displayName: 'web',
      preset: 'jest-expo/web',
      setupFiles: [safeArea],
      moduleNameMapper,
      testMatch: ['<rootDir>/src/**/*.test.web.ts?(x)'],
    },
    {
      displayName: 'phone',
      preset: 'jest-expo/android',
      ...native,
      setupFiles: [...native.setupFiles, '<rootDir>/test/phone.ts'],
      moduleNameMapper,
      transform: asInBuild,
      // The sheets' library brings worklets of its own.
      transformIgnorePatterns: phone.transformIgnorePatterns.map((files) =>
        files.replace('(?!(', '(?!(@gorhom|'),
      ),
      testMatch: ['<rootDir>/src/**/*.test.phone.tsx'],
    },
    {
      displayName: 'server',
      testEnvironment: 'node',
      testMatch: ['<rootDir>/learning-server/**/*.test.ts'],
    },
  ],
};
