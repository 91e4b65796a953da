const moduleNameMapper = {
  // Real SQL (sql.js) under expo-sqlite's own code.
  '^\\./ExpoSQLite$': '<rootDir>/test/ExpoSQLite.ts',
  '^lucide-react-native/icons/(.*)$': '<rootDir>/node_modules/lucide-react-native/dist/cjs/icons/$1.js',
};
const native = {
  resolver: 'react-native-worklets/jest/resolver.js',
  setupFiles: ['react-native-gesture-handler/jestSetup.js'],
};

module.exports = {
  projects: [
    {
      displayName: 'native',
      preset: 'jest-expo',
      ...native,
      moduleNameMapper,
      testMatch: ['<rootDir>/src/**/*.test.ts?(x)'],
    },
    {
      displayName: 'web',
      preset: 'jest-expo/web',
      moduleNameMapper,
      testMatch: ['<rootDir>/src/**/*.test.web.ts?(x)'],
    },
  ],
};
