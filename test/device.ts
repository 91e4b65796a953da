// Takes the place of jest-expo's own mocks, which answer nothing.
jest.mock('expo-file-system/legacy', () => jest.requireActual('./deviceFiles'));
// The sheet's gestures run in worklets, which tests lack.
jest.mock('@gorhom/bottom-sheet', () => ({
  __esModule: true,
  ...jest.requireActual('@gorhom/bottom-sheet/mock'),
}));
jest.mock('expo-audio', () => jest.requireActual('./deviceSound'));
jest.mock('react-native-webview', () => ({ WebView: () => null }));
// Hints for whoever develops a screen, not for whoever reads the outcome of its tests.
console.debug = () => {};
