// Takes the place of jest-expo's own mocks, which answer nothing.
jest.mock('expo-file-system/legacy', () => jest.requireActual('./deviceFiles'));
