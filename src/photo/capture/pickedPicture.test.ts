import { getPendingResultAsync, launchImageLibraryAsync } from 'expo-image-picker';
import { pickPicture, recoverPickedPicture } from './pickedPicture';

jest.mock('expo-image-picker', () => ({
  launchImageLibraryAsync: jest.fn(),
  getPendingResultAsync: jest.fn(),
}));

const chosen = (uri: string) => ({ canceled: false, assets: [{ uri, width: 4, height: 3 }] }) as never;

test('a picture chosen while Android ended the application reaches the page that asked for it', async () => {
  jest.mocked(launchImageLibraryAsync).mockReturnValueOnce(new Promise(() => {}));
  void pickPicture('/photo-solver');

  // The next start.
  jest.mocked(getPendingResultAsync).mockResolvedValueOnce(chosen('file:///lost.jpg'));
  expect(await recoverPickedPicture()).toBe('/photo-solver');
  expect(await pickPicture('/photo-solver')).toMatchObject({ image: { uri: 'file:///lost.jpg' } });

  // It is handed over once.
  jest.mocked(launchImageLibraryAsync).mockResolvedValueOnce(chosen('file:///new.jpg'));
  expect(await pickPicture('/photo-solver')).toMatchObject({ image: { uri: 'file:///new.jpg' } });
  expect(await recoverPickedPicture()).toBeUndefined();
});
